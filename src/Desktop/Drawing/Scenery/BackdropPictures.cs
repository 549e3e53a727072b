using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Scenery;

/// <summary>Keeps the layers of backdrops as pictures: painted once for a window's height, at double size and then halved to smooth their edges.</summary>
internal sealed class BackdropPictures
{
    private readonly record struct Picture(BackdropLayer Layer, RenderTexture2D Painted);

    private readonly Recent<Backdrop, List<Picture>> _painted = new(static _ => [], static pictures =>
    {
        foreach (Picture picture in pictures)
            Raylib.UnloadRenderTexture(picture.Painted);
    });

    private List<Picture> _pictures = [];
    private int _height;

    /// <summary>All is painted anew when the window's height changes.</summary>
    public void Prepare(int height)
    {
        if (height != _height)
            _painted.Clear();
        _height = height;
    }

    /// <summary>Takes a backdrop, and paints of it what is missing.</summary>
    public void Show(Backdrop? backdrop)
    {
        while (backdrop != null && !PaintNext(backdrop))
        { }
        _pictures = backdrop == null ? [] : _painted.Get(backdrop);
    }

    /// <summary>Paints the next layer of a backdrop. True: that was the last.</summary>
    public bool PaintNext(Backdrop backdrop)
    {
        List<Picture> pictures = _painted.Get(backdrop);
        if (pictures.Count < backdrop.Layers.Count)
            pictures.Add(new Picture(backdrop.Layers[pictures.Count], Paint(backdrop.Layers[pictures.Count], _height / 720f, backdrop.Path)));
        return pictures.Count == backdrop.Layers.Count;
    }

    /// <summary>Draws the layers behind the stage; way is how far the camera has come along it.</summary>
    public void DrawBehind(int width, int height, float way)
    {
        // Nothing lies behind the furthest layer.
        Rlgl.DisableColorBlend();
        foreach (Picture picture in _pictures)
        {
            if (picture.Layer.IsInFront)
                continue;
            Draw(picture, 0, width, height, way, 1);
            Rlgl.DrawRenderBatchActive();
            Rlgl.EnableColorBlend();
        }
        Rlgl.EnableColorBlend();
    }

    /// <summary>Draws the layers before the stage. They thin out where somebody stands behind them; the places are shares of the screen.</summary>
    public void DrawInFront(int width, int height, float way, ReadOnlyList<Vector2> feet)
    {
        const int strips = 40;
        foreach (Picture picture in _pictures)
        {
            if (!picture.Layer.IsInFront)
                continue;
            float top = picture.Layer.Top / 720;
            for (int i = 0; i < strips; i++)
            {
                float hidden = 0, middle = (i + 0.5f) / strips;
                foreach (Vector2 foot in feet)
                    hidden = MathF.Max(hidden, Math.Clamp((foot.Y - top) * 14, 0, 1) * Math.Clamp(1.6f - MathF.Abs(foot.X - middle) * 18, 0, 1));
                int from = width * i / strips;
                Draw(picture, from, width * (i + 1) / strips - from, height, way, 1 - 0.75f * hidden);
            }
        }
    }

    /// <summary>Draws an upright piece of a layer.</summary>
    private static void Draw(in Picture picture, int left, int width, int height, float way, float alpha)
    {
        float scale = height / 720f;
        Texture2D texture = picture.Painted.Texture;
        BackdropLayer layer = picture.Layer;
        float pixels = texture.Width / BackdropPainter.Width, from = (way * layer.Parallax + left / scale) % BackdropPainter.Width;
        // Half a pixel less above and below: the picture repeats there too, and its foot would shine through at the top.
        var source = new Rectangle(from * pixels, 0.5f, width / scale * pixels, 1 - texture.Height);
        var target = new Rectangle(left, layer.Top * scale, width, (layer.Bottom - layer.Top) * scale);
        Raylib.DrawTexturePro(texture, source, target, default, 0, Color.White.Fade(alpha));
    }

    private static RenderTexture2D Paint(BackdropLayer layer, float scale, string backdrop)
    {
        int across = (int)(BackdropPainter.Width * scale), down = (int)((layer.Bottom - layer.Top) * scale);
        RenderTexture2D large = Raylib.LoadRenderTexture(across * 2, down * 2), small = Raylib.LoadRenderTexture(across, down);
        Rlgl.DisableBackfaceCulling();
        Raylib.BeginTextureMode(large);
        Raylib.ClearBackground(new Color(130, 84, 150, 0));
        Rlgl.Scalef(across * 2 / BackdropPainter.Width, across * 2 / BackdropPainter.Width, 1);
        Rlgl.Translatef(0, -layer.Top, 0);
        BackdropPainter.Paint(layer, backdrop);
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
