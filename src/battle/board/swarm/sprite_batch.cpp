/*
 * Gathers sprites as rectangles of four vertices and hands them to Qt's scene graph as one node
 * with one texture. Add works out the corners, their places in the atlas and their colours; what
 * is added later lies above. UpdateNode makes or reuses the node, loads the texture again when the
 * atlas has changed, and writes vertices and indices. Attributes, the shader's uniform data and
 * the order of the corners must agree with one another and with the shaders.
 */
#include "battle/board/swarm/sprite_batch.h"

#include <QQuickWindow>
#include <QSGGeometryNode>
#include <QSGMaterial>
#include <QSGTexture>
#include <cstring>
#include <memory>

namespace Zedoza::Game {

namespace {

class SpriteMaterial : public QSGMaterial {
public:
    // Without blending, the transparent parts of the sprites would cover what lies behind them.
    SpriteMaterial() { setFlag(Blending); }

    QSGMaterialType* type() const override {
        // One object for all materials of the class, since the renderer tells by its address which
        // of them share a shader.
        static QSGMaterialType type;
        return &type;
    }
    QSGMaterialShader* createShader(QSGRendererInterface::RenderMode) const override;

    // Goes with the material, which the node owns.
    std::unique_ptr<QSGTexture> texture;
    int revision = 0;  // of the atlas that the texture shows
};

class SpriteShader : public QSGMaterialShader {
public:
    SpriteShader() {
        setShaderFileName(VertexStage, ":/battle/board/swarm/sprite.vert.qsb");
        setShaderFileName(FragmentStage, ":/battle/board/swarm/sprite.frag.qsb");
    }

    bool updateUniformData(RenderState& state, QSGMaterial*, QSGMaterial*) override {
        char* values = state.uniformData()->data();
        // The matrix takes bytes 0 to 63 and the opacity the next 4, as the uniform block of the
        // shaders must have them.
        std::memcpy(values, state.combinedMatrix().constData(), 64);
        const float opacity = state.opacity();
        std::memcpy(values + 64, &opacity, 4);
        return true;
    }

    // The commit uploads the image to the graphics card; until then the texture has no pixels
    // there.
    void updateSampledImage(RenderState& state, int, QSGTexture** texture, QSGMaterial* material,
                            QSGMaterial*) override {
        *texture = static_cast<SpriteMaterial*>(material)->texture.get();
        (*texture)->commitTextureOperations(state.rhi(), state.resourceUpdateBatch());
    }
};

QSGMaterialShader* SpriteMaterial::createShader(QSGRendererInterface::RenderMode) const {
    return new SpriteShader;
}

const QSGGeometry::AttributeSet& Attributes() {
    static QSGGeometry::Attribute attributes[]{
        QSGGeometry::Attribute::create(0, 2, QSGGeometry::FloatType, true),
        QSGGeometry::Attribute::create(1, 2, QSGGeometry::FloatType),
        QSGGeometry::Attribute::create(2, 4, QSGGeometry::UnsignedByteType),
        QSGGeometry::Attribute::create(3, 4, QSGGeometry::UnsignedByteType),
    };
    // Two floats, two floats, four bytes and four bytes make 24 in all. UpdateNode writes Vertex
    // objects straight into this memory, so their fields must keep this order and size. The set is
    // static because the geometry only refers to it.
    static const QSGGeometry::AttributeSet set{4, 24, attributes};
    return set;
}

// Rounds to the nearest: 0.5 becomes 128. The share must lie between 0 and 1 to fit the byte.
std::uint8_t ToByte(double share) { return static_cast<std::uint8_t>(share * 255 + 0.5); }

}

void SpriteBatch::Add(const Sprite& sprite, const QRectF& picture, const Looks& looks) {
    const QRectF& visible = sprite.visible;
    // Mirrored, the trimmed margins change sides: a part from 0.1 to 0.7 then starts at 0.3.
    const double left = looks.isMirrored ? 1 - visible.right() : visible.left();
    const QRectF place(picture.x() + left * picture.width(), picture.y() + visible.y() * picture.height(),
                       visible.width() * picture.width(), visible.height() * picture.height());
    const double alpha = looks.tint.alphaF();
    // Colours are multiplied by alpha beforehand, as the scene graph's blending expects: white at
    // half alpha is 128 in all four channels.
    const auto channel = [&](double value) { return ToByte(value * alpha); };
    const QRectF& area = sprite.area;
    // When mirrored, the left corners take the right side of the area and the other way round. The
    // atlas places stay in pixels here, because the image may still grow before UpdateNode.
    const auto corner = [&](bool right, bool bottom) {
        return Vertex{static_cast<float>(right ? place.right() : place.left()),
                      static_cast<float>(bottom ? place.bottom() : place.top()),
                      static_cast<float>(right != looks.isMirrored ? area.right() : area.left()),
                      static_cast<float>(bottom ? area.bottom() : area.top()),
                      {channel(looks.tint.redF()), channel(looks.tint.greenF()), channel(looks.tint.blueF()),
                       ToByte(alpha)},
                      {ToByte(looks.whiteness)}};
    };
    // Upper left, upper right, lower left, lower right: the indices in UpdateNode rely on this
    // order.
    vertices_.insert(vertices_.end(),
                     {corner(false, false), corner(true, false), corner(false, true), corner(true, true)});
}

QSGNode* SpriteBatch::UpdateNode(QSGNode* oldNode, QQuickWindow& window, const SpriteAtlas& atlas) const {
    // Drawing by raster knows no nodes of our own.
    if (vertices_.empty() || window.rendererInterface()->graphicsApi() == QSGRendererInterface::Software) {
        delete oldNode;
        return nullptr;
    }

    auto* node = static_cast<QSGGeometryNode*>(oldNode);
    if (!node) {
        node = new QSGGeometryNode;
        auto* geometry = new QSGGeometry(Attributes(), 0, 0, QSGGeometry::UnsignedIntType);
        geometry->setDrawingMode(QSGGeometry::DrawTriangles);
        node->setGeometry(geometry);
        node->setMaterial(new SpriteMaterial);
        // Without these flags, geometry and material would outlive the node and leak.
        node->setFlags(QSGNode::OwnsGeometry | QSGNode::OwnsMaterial);
    }
    auto& material = *static_cast<SpriteMaterial*>(node->material());
    // A new material has no texture yet. Otherwise the upload, which is costly, happens only after
    // the atlas has changed.
    if (!material.texture || material.revision != atlas.Revision()) {
        material.texture.reset(
            window.createTextureFromImage(atlas.Image(), QQuickWindow::TextureHasAlphaChannel));
        material.texture->setFiltering(QSGTexture::Linear);
        material.revision = atlas.Revision();
        node->markDirty(QSGNode::DirtyMaterial);
    }

    QSGGeometry& geometry = *node->geometry();
    const std::size_t pictures = vertices_.size() / 4;
    // Ten pictures take 40 vertices and 60 indices. The old contents are lost, so everything is
    // written again.
    geometry.allocate(static_cast<int>(vertices_.size()), static_cast<int>(pictures * 6));
    auto* vertex = static_cast<Vertex*>(geometry.vertexData());
    const float width = atlas.Image().width(), height = atlas.Image().height();
    // Divides by the image's size of now: at a width of 2048, pixel 512 becomes 0.25. Works on
    // copies, so that vertices_ stays in pixels and can serve again.
    for (Vertex next : vertices_) {
        next.u /= width;
        next.v /= height;
        *vertex++ = next;
    }
    std::uint32_t* index = geometry.indexDataAsUInt();
    // Two triangles share the diagonal from upper right to lower left. The second picture gets 4,
    // 5, 6 and 6, 5, 7.
    for (std::uint32_t first = 0; first < vertices_.size(); first += 4)
        for (const std::uint32_t corner : {0, 1, 2, 2, 1, 3}) *index++ = first + corner;
    // Without the mark, the renderer would go on drawing the old geometry.
    node->markDirty(QSGNode::DirtyGeometry);
    return node;
}

}
