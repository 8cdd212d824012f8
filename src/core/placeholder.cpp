namespace Zedoza {}
