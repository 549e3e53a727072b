using Raylib_cs;

namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>Caches sprite textures. Their resolution depends on the sprite's original size and the screen height.</summary>
internal sealed class SpriteTextureCache
{
    private readonly PortraitRenderer _portraitRenderer;
    private readonly AssetResourceCache<Sprite, Texture2D> _textures;
    private float _scale = 1;

    public SpriteTextureCache(PortraitRenderer portraits) => (_portraitRenderer, _textures) = (portraits, new(CreateTexture, Raylib.UnloadTexture));

    /// <summary>Sets the screen height. If it has changed, clears the cache, so that sprites are recreated at the new resolution.</summary>
    public void SetScreenHeight(int height)
    {
        float scale = height / 720f;
        if (scale == _scale)
            return;
        _scale = scale;
        _textures.Clear();
    }

    public Texture2D Get(Sprite sprite) => sprite.Portrait is { } portrait ? _portraitRenderer.Get(portrait) : _textures.Get(sprite);
    public void Unload(Sprite sprite) => _textures.Unload(sprite);

    private Texture2D CreateTexture(Sprite sprite)
    {
        int width = Math.Clamp((int)MathF.Ceiling(sprite.Size.X * _scale), 1, 4096), height = Math.Clamp((int)MathF.Ceiling(sprite.Size.Y * _scale), 1, 4096);
        Texture2D texture = Upload(sprite, width, height);
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
        return texture;
    }

    private static unsafe Texture2D Upload(Sprite sprite, int width, int height)
    {
        if (sprite.Png is { } png)
        {
            Image image = Raylib.LoadImageFromMemory(".png", png);
            Texture2D texture = Raylib.LoadTextureFromImage(image);
            Raylib.UnloadImage(image);
            return texture;
        }
        fixed (byte* pixels = sprite.Rasterize(width, height))
            return Raylib.LoadTextureFromImage(new Image
            {
                Data = pixels,
                Width = width,
                Height = height,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8
            });
    }
}
