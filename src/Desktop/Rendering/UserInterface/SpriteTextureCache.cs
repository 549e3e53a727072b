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
        Texture2D texture = sprite.Png != null ? UploadPng(sprite.Png) : Upload(sprite, width, height);
        Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
        return texture;
    }

    private static unsafe Texture2D Upload(Sprite sprite, int width, int height)
    {
        Texture2D texture;
        fixed (byte* pixels = sprite.Rasterize(width, height))
            texture = Raylib.LoadTextureFromImage(new Image
            {
                Data = pixels,
                Width = width,
                Height = height,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8
            });
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        return texture;
    }

    /// <summary>Uploads an image in its original size, with mipmaps, because it can be much larger than it is displayed.</summary>
    private static unsafe Texture2D UploadPng(byte[] png)
    {
        Image image = Raylib.LoadImageFromMemory(".png", png);
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        FillTransparentPixels(new Span<Color>(image.Data, image.Width * image.Height), image.Width);
        Texture2D texture = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
        Raylib.GenTextureMipmaps(ref texture);
        Raylib.SetTextureFilter(texture, TextureFilter.Trilinear);
        return texture;
    }

    /// <summary>
    /// Copies the colour of the nearest visible pixel to each transparent pixel. Most programs save transparent pixels as black, which would show as dark edges
    /// when the texture is filtered.
    /// </summary>
    private static void FillTransparentPixels(Span<Color> pixels, int width)
    {
        var filled = new Queue<int>();
        var isFilled = new bool[pixels.Length];
        for (int i = 0; i < pixels.Length; i++)
        {
            if (pixels[i].A > 0)
                Add(i);
        }
        while (filled.TryDequeue(out int index))
        {
            int x = index % width;
            Color color = pixels[index] with { A = 0 };
            foreach (int neighbor in (ReadOnlySpan<int>)[x > 0 ? index - 1 : -1, x < width - 1 ? index + 1 : -1, index - width, index + width])
            {
                if (neighbor < 0 || neighbor >= pixels.Length || isFilled[neighbor])
                    continue;
                pixels[neighbor] = color;
                Add(neighbor);
            }
        }

        void Add(int index)
        {
            isFilled[index] = true;
            filled.Enqueue(index);
        }
    }
}
