/*
 * Runs the picture caches against a local HTTP server that offers a small valid PNG and variants
 * of it: too wide, padded, cut short, annotated, or in other formats. The caches write into a
 * temporary folder which belongs to the fixture, so each test begins with an empty disk cache. A
 * test tells a cached answer from a fresh download by comparing Downloads() before and after a
 * load. Refusals show as null images, and in one test as log lines too.
 */
#include <QBuffer>
#include <QTemporaryDir>
#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "presentation/pictures/fetched_picture.h"
#include "presentation/pictures/image_cache.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/local_server.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "services/social/profiles/profile_image_cache.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using Services::Social::ProfileImageCache;

class ImageCaches : public testing::Test {
protected:
    ImageCaches() { ServiceLocator::Requests = std::make_shared<HttpRequestManager>(); }

    static QImage Red(int width = 5, int height = 3) {
        QImage image(width, height, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::red);
        return image;
    }
    static QImage Annotated() {
        QImage image = Red();
        image.setText("comment", QString(10'000, ' '));
        return image;
    }
    // Offset 2 lies right behind the two bytes that open a JPEG, so the copies of the segment
    // stand in a row before everything else in the file. With the default of zero times the
    // picture stays as it was encoded.
    static std::string Jpeg(int times = 0, std::string_view segment = {}) {
        QBuffer file;
        Red().save(&file, "jpeg");
        std::string bytes = file.data().toStdString();
        while (times-- > 0) bytes.insert(2, segment);
        return bytes;
    }
    std::size_t Downloads() const { return server.Requests().size(); }

    // Declared before the server, whose handler reads this map: members are built in this order
    // and destroyed in reverse, so the map outlives the server. /huge is one pixel wider than
    // MaxPictureSide and /large exactly as wide. /long is a valid picture with 2 << 20 = 2,097,152
    // spaces behind it. The segment of /notes is given its length of 4, because a view made from
    // the bare literal would end at its zero byte.
    const std::map<std::string, std::string> files = {
        {"/red", EncodeToPng(Red())},
        {"/huge", EncodeToPng(Red(MaxPictureSide + 1, 1))},
        {"/large", EncodeToPng(Red(MaxPictureSide, 2))},
        {"/long", EncodeToPng(Red()) + std::string(2 << 20, ' ')},
        {"/cut", EncodeToPng(Red(50, 50)).substr(0, 60)},
        {"/annotated", EncodeToPng(Annotated())},
        {"/jpeg", Jpeg()},
        {"/scans", Jpeg(100, "\xff\xda")},
        {"/notes", Jpeg(2000, {"\xff\xfe\0\2", 4})},
        {"/svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="5" height="5"/>)"},
    };
    LocalServer server{[this](const httplib::Request& request, httplib::Response& response) {
        // The path comes without the query, so "/huge?secret" still finds "/huge". All files go
        // out as image/png, even the JPEG and SVG ones, so a cache can't go by the content type
        // here.
        if (files.contains(request.path)) response.set_content(files.at(request.path), "image/png");
        else response.status = 404;
    }};
    QTemporaryDir folder;
    // Reads the folder's path, so it has to stay below the folder.
    std::filesystem::path device = folder.path().toStdString();
};

TEST_F(ImageCaches, DownloadOnceAndAgainOnlyForDamagedFiles) {
    const ImageCache cache(device);
    const auto load = [&] { EXPECT_EQ(Await(cache.LoadImage(server.Url("/red"))), Red()); };
    load();
    load();
    EXPECT_EQ(Downloads(), 1);

    // The first file found has to be the one with the pixels, since the path of its companion is
    // made by adding ".meta".
    const std::filesystem::path pixels = FileUtils::GatherFiles(device).at(0);
    const std::filesystem::path meta = pixels.string() + ".meta";
    const std::function<void()> damages[] = {
        [&] { std::filesystem::remove(meta); },
        [&] { GameFile::WriteAllText(meta, "2000000000,2000000000,6"); },
        [&] { GameFile::WriteAllText(pixels, "short"); },
    };
    for (const auto& damage : damages) {
        // Each damage may cost one download: the first load fetches the picture again, and the
        // second shows that the repaired files are good for use.
        const std::size_t before = Downloads();
        damage();
        load();
        load();
        EXPECT_EQ(Downloads(), before + 1);
    }
}

TEST_F(ImageCaches, RefuseWhatIsNoHarmlessPictureAndKeepItsSignatureOutOfTheLog) {
    const QTemporaryDir elsewhere;
    // This is a valid picture, so its two addresses below can only be refused for where they
    // point. It lies outside the device folder, which must still be empty at the end.
    const std::string file = elsewhere.filePath("private.png").toStdString();
    GameFile::WriteAllText(file, EncodeToPng(Red()));
    const LogRecorder log;
    ProfileImageCache profileImages(device);

    for (const std::string& url :
         {server.Url("/huge?secret"), server.Url("/cut?secret"), server.Url("/scans?secret"),
          server.Url("/notes?secret"), server.Url("/svg?secret"), server.Url("/missing?secret"),
          "file://" + file, file}) {
        SCOPED_TRACE(url);
        EXPECT_TRUE(Await(ImageCache(device).LoadImage(url)).isNull());
        EXPECT_TRUE(Await(profileImages.LoadProfileImage(url)).isNull());
    }
    EXPECT_TRUE(std::filesystem::is_empty(device));
    // Eight addresses through two caches make 16 refusals, one log line for each. The query stands
    // in for a signature and may not turn up in them.
    EXPECT_EQ(log.lines.size(), 16);
    for (const auto& line : log.lines)
        EXPECT_EQ(line.message.find("secret"), std::string::npos) << line.message;
}

TEST_F(ImageCaches, UnpackNothingBesideThePicture) {
    const QImage picture = Await(DownloadPicture(server.Url("/annotated"))).image;
    EXPECT_EQ(picture, Red());
    // Comparing two QImages leaves their texts out, so the ten thousand spaces of the comment need
    // a check of their own.
    EXPECT_TRUE(picture.textKeys().isEmpty());
    // JPEG is lossy, so the test asks only for a picture and not for equal pixels.
    EXPECT_FALSE(Await(DownloadPicture(server.Url("/jpeg"))).image.isNull());
}

// Fifty of them stay in memory, and other players choose them.
TEST_F(ImageCaches, TakeNoLargePictureOfAnotherPlayer) {
    const LogRecorder log;
    ProfileImageCache profileImages(device);
    // The same address passes one cache and is refused by the other, so the tighter limit belongs
    // to profile pictures alone. /long shows that their limit covers bytes as well: its picture is
    // as small as /red, which is accepted.
    EXPECT_FALSE(Await(ImageCache(device).LoadImage(server.Url("/large"))).isNull());
    EXPECT_TRUE(Await(profileImages.LoadProfileImage(server.Url("/large"))).isNull());
    EXPECT_TRUE(Await(profileImages.LoadProfileImage(server.Url("/long"))).isNull());
    EXPECT_FALSE(Await(profileImages.LoadProfileImage(server.Url("/red"))).isNull());
}

TEST_F(ImageCaches, ShareOneDownloadOfAPlayersPictureUntilItsVersionChanges) {
    ProfileImageCache cache(device);
    const auto load = [&](const char* version) {
        return cache.LoadProfileImage(server.Url("/red"), "ann", version);
    };
    // Fills the memory cache to its limit with icons named "0", "1" and so on, which pushes ann's
    // picture out. The next load then has to use the disk or the network.
    const auto evict = [&] {
        for (std::size_t other = 0; other < cache.MaxCachedImages; ++other)
            cache.CacheIcon(Text(other), Red(1, 1));
    };
    // This load is started but not awaited, so the next one meets it under way and has to share
    // its download. Its result must also survive the eviction below.
    const auto first = Follow(load("1"));
    EXPECT_EQ(Await(load("1")), Red());
    EXPECT_EQ(Await(load("2")), Red());  // in memory, whatever its version
    evict();
    EXPECT_EQ(*first, Red());
    EXPECT_EQ(Await(load("1")), Red());  // on the device
    EXPECT_EQ(Downloads(), 1);

    evict();
    // Memory is empty of ann and the disk holds version 1, so asking for version 2 costs the
    // second download.
    EXPECT_EQ(Await(load("2")), Red());
    EXPECT_EQ(Downloads(), 2);

    evict();
    // The cache's own file name is spelled out here. If that naming changes, this writes a stray
    // file, the good one is read and the count stays at 2.
    GameFile::WriteAllText(device / "Images/ann/ann_18.bytes", "damaged");
    EXPECT_EQ(Await(load("2")), Red());
    EXPECT_EQ(Downloads(), 3);
}
