# Foreign headers are parsed once for each library, not once for each source. Our own stay out, so that a change
# to one rebuilds only those who include it. A source still includes what it uses.
set(RULES_HEADERS
  <algorithm> <array> <chrono> <cmath> <deque> <filesystem> <functional> <map> <memory> <optional> <ranges>
  <set> <span> <sstream> <string> <unordered_map> <variant> <vector>
  <QCoroTask> <QDateTime> <QLocale> <QUrl> <QUuid> <nlohmann/json.hpp>
  <google/protobuf/generated_message_reflection.h> <google/protobuf/map_entry.h>
  <google/protobuf/map_field_inl.h> <google/protobuf/timestamp.pb.h>)
set(CLIENT_HEADERS ${RULES_HEADERS} <QAbstractListModel> <QColor> <QImage> <QQmlEngine> <QQuickItem> <QQuickWindow>)
set(TEST_HEADERS <QTemporaryDir> <gtest/gtest.h>)

# Without a date in it, a precompiled header that is built again still matches what ccache has kept.
add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
