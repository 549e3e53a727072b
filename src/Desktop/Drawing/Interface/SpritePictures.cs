using Raylib_cs;

namespace Frameward.Desktop.Drawing.Interface;

/// <summary>Keeps the pictures of sprites, painted as large as the screen shows them.</summary>
internal sealed class SpritePictures(PortraitPainter portraits)
{
    private readonly Dictionary<Sprite, Texture2D> _pictures = [];
    private float _scale = 1;

    /// <summary>Drawn pictures are painted anew when the screen's height changes.</summary>
    public void Prepare(int height)
    {
        float scale = height / 720f;
        if (scale == _scale)
            return;
        _scale = scale;
        foreach (Texture2D picture in _pictures.Values)
            Raylib.UnloadTexture(picture);
        _pictures.Clear();
    }

    public Texture2D Get(Sprite sprite) =>
        sprite.Portrait is { } portrait ? portraits.Get(portrait)
        : _pictures.TryGetValue(sprite, out Texture2D known) ? known
        : _pictures[sprite] = Make(sprite);

    public void Forget(Sprite sprite)
    {
        if (_pictures.Remove(sprite, out Texture2D gone))
            Raylib.UnloadTexture(gone);
    }

    private Texture2D Make(Sprite sprite)
    {
        int width = Math.Clamp((int)MathF.Ceiling(sprite.Size.X * _scale), 1, 4096), height = Math.Clamp((int)MathF.Ceiling(sprite.Size.Y * _scale), 1, 4096);
        Texture2D picture = Upload(sprite, width, height);
        Raylib.SetTextureFilter(picture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(picture, TextureWrap.Clamp);
        return picture;
    }

    private static unsafe Texture2D Upload(Sprite sprite, int width, int height)
    {
        if (sprite.Png is { } png)
        {
            Image read = Raylib.LoadImageFromMemory(".png", png);
            Texture2D texture = Raylib.LoadTextureFromImage(read);
            Raylib.UnloadImage(read);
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
