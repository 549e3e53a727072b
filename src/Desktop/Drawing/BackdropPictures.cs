using Raylib_cs;

namespace Frameward.Desktop.Drawing;

/// <summary>Keeps the layers of a backdrop as pictures: painted once for a window's height, at double size and then halved to smooth their edges.</summary>
sealed class BackdropPictures
{
    readonly record struct Picture(BackdropLayer Layer, RenderTexture2D Painted);

    readonly List<Picture> _pictures = [];
    Backdrop? _painted;
    int _height;

    /// <summary>Paints anew when the backdrop or the window's height has changed.</summary>
    public void Prepare(Backdrop? backdrop, int height)
    {
        if (backdrop == _painted && height == _height) return;
        (_painted, _height) = (backdrop, height);
        foreach (Picture picture in _pictures) Raylib.UnloadRenderTexture(picture.Painted);
        _pictures.Clear();
        foreach (BackdropLayer layer in backdrop?.Layers ?? []) _pictures.Add(new Picture(layer, Paint(layer, height / 720f)));
    }

    /// <summary>Draws the layers behind or in front of the stage; way is how far the camera has come along it.</summary>
    public void Draw(bool inFront, int width, int height, float way)
    {
        float scale = height / 720f;
        foreach (var (layer, painted) in _pictures)
        {
            if (layer.IsInFront != inFront) continue;
            Texture2D texture = painted.Texture;
            float zoom = texture.Width / (BackdropPainter.Width * scale), from = way * layer.Pace % BackdropPainter.Width;
            var source = new Rectangle(from * scale * zoom, 0, width * zoom, -texture.Height);
            var target = new Rectangle(0, layer.Top * scale, width, (layer.Foot - layer.Top) * scale);
            Raylib.DrawTexturePro(texture, source, target, default, 0, Color.White);
        }
    }

    static RenderTexture2D Paint(BackdropLayer layer, float scale)
    {
        int across = (int)(BackdropPainter.Width * scale), down = (int)((layer.Foot - layer.Top) * scale);
        RenderTexture2D large = Raylib.LoadRenderTexture(across * 2, down * 2), small = Raylib.LoadRenderTexture(across, down);
        Rlgl.DisableBackfaceCulling();
        Raylib.BeginTextureMode(large);
        Raylib.ClearBackground(new Color(130, 84, 150, 0));
        Rlgl.Scalef(across * 2 / BackdropPainter.Width, across * 2 / BackdropPainter.Width, 1);
        Rlgl.Translatef(0, -layer.Top, 0);
        BackdropPainter.Paint(layer);
        Raylib.EndTextureMode();
        Rlgl.EnableBackfaceCulling();

        Raylib.SetTextureFilter(large.Texture, TextureFilter.Bilinear);
        Raylib.BeginTextureMode(small);
        Rlgl.DisableColorBlend();
        Raylib.DrawTexturePro(large.Texture, new Rectangle(0, 0, across * 2, down * -2), new Rectangle(0, 0, across, down), default, 0, Color.White);
        Raylib.EndTextureMode();
        Rlgl.EnableColorBlend();
        Raylib.UnloadRenderTexture(large);
        Raylib.SetTextureFilter(small.Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(small.Texture, TextureWrap.Repeat);
        return small;
    }
}
