#pragma once

#include <QUrl>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

class QObject;
class QQmlComponent;

namespace schema {
class AssetRef;
}

namespace Zedoza::Game {

// Makes what is on screen from the layouts that ship with the game: "UI/Dialogs/AlertDialog" is
// assets/UI/Dialogs/AlertDialog.qml. Layouts stay loaded; each call makes a new copy.
class AssetManager {
public:
    AssetManager();
    ~AssetManager();

    // A copy whose root is a T, without a parent yet; null, with an error line, when there is none.
    template <class T>
    T* CreateAsset(std::string_view path) {
        QObject* made = Create(path);
        if (T* asset = qobject_cast<T*>(made)) return asset;
        if (made) RejectType(path, made, T::staticMetaObject.className());
        return nullptr;
    }
    template <class T>
    T* CreateAsset(const schema::AssetRef& asset) {
        const auto path = PathOf(asset);
        return path ? CreateAsset<T>(*path) : nullptr;
    }

    // Where the picture of that path lies (.svg or .png); empty, with an error line, when there is none.
    QUrl FindSprite(std::string_view path) const;

    // Puts a layout in the place of the one at that path.
    void SetLayout(std::string path, const QByteArray& layout);

private:
    QObject* Create(std::string_view path);
    static void RejectType(std::string_view path, QObject* made, const char* wanted);
    static std::optional<std::string> PathOf(const schema::AssetRef& asset);

    std::map<std::string, std::unique_ptr<QQmlComponent>, std::less<>> layouts_;
};

}
