using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Scenery;

/// <summary>Draws backdrops. Each layer is painted once with supersampling and cached as a texture.</summary>
internal sealed class BackdropRenderer
{
    /// <summary>The minimum resolution of the painted layers, relative to a screen height of 720 pixels.</summary>
    private const float MinScale = 0.5f;

    private readonly record struct LayerTexture(BackdropLayer Layer, RenderTexture2D Target);

    private readonly LruCache<Backdrop, List<LayerTexture>> _layersByBackdrop = new(static _ => [], static layers =>
    {
        foreach (LayerTexture layerTexture in layers)
            Raylib.UnloadRenderTexture(layerTexture.Target);
    });

    private List<LayerTexture> _layers = [];
    private int _screenHeight;

    /// <summary>Sets the screen height. Clears the cache if the height has changed.</summary>
    public void SetScreenHeight(int height)
    {
        if (height != _screenHeight)
            _layersByBackdrop.Clear();
        _screenHeight = height;
    }

    /// <summary>Selects the backdrop to draw. Paints its layers if they are not cached.</summary>
    public void SetBackdrop(Backdrop? backdrop)
    {
        while (backdrop != null && !PaintNextLayer(backdrop))
        { }
        _layers = backdrop == null ? [] : _layersByBackdrop.Get(backdrop);
    }

    /// <summary>Paints the next unpainted layer of a backdrop. Returns whether all layers are now painted.</summary>
    public bool PaintNextLayer(Backdrop backdrop)
    {
        List<LayerTexture> layers = _layersByBackdrop.Get(backdrop);
        if (layers.Count < backdrop.Layers.Count)
        {
            BackdropLayer next = backdrop.Layers[layers.Count];
            bool isFarthest = !next.IsInFront && layers.TrueForAll(painted => painted.Layer.IsInFront);
            layers.Add(new LayerTexture(next, PaintLayer(next, _screenHeight / 720f, backdrop.Path, isFarthest)));
        }
        return layers.Count == backdrop.Layers.Count;
    }

    /// <summary>Draws the layers behind the stage with parallax scrolling.</summary>
    public void DrawBackground(int width, int height, float cameraX)
    {
        foreach (LayerTexture layerTexture in _layers)
        {
            if (!layerTexture.Layer.IsInFront)
                DrawStrip(layerTexture, 0, width, height, cameraX, 1);
        }
    }

    /// <summary>Draws the layers in front of the stage. They are more transparent where they cover units.</summary>
    public void DrawForeground(int width, int height, float cameraX, ReadOnlyList<Vector2> footPositions)
    {
        const int stripCount = 40;
        foreach (LayerTexture layerTexture in _layers)
        {
            if (!layerTexture.Layer.IsInFront)
                continue;
            float top = layerTexture.Layer.Top / 720;
            for (int i = 0; i < stripCount; i++)
            {
                float coverage = 0, center = (i + 0.5f) / stripCount;
                foreach (Vector2 footPosition in footPositions)
                    coverage = MathF.Max(coverage, Math.Clamp((footPosition.Y - top) * 14, 0, 1) * Math.Clamp(1.6f - MathF.Abs(footPosition.X - center) * 18, 0,
                        1));
                int from = width * i / stripCount;
                DrawStrip(layerTexture, from, width * (i + 1) / stripCount - from, height, cameraX, 1 - 0.75f * coverage);
            }
        }
    }

    /// <summary>Draws part of a layer as a vertical strip.</summary>
    private static void DrawStrip(in LayerTexture layerTexture, int left, int width, int height, float cameraX, float alpha)
    {
        float scale = height / 720f;
        Texture2D texture = layerTexture.Target.Texture;
        BackdropLayer layer = layerTexture.Layer;
        float pixels = texture.Width / BackdropPainter.LayerWidth, from = (cameraX * layer.Parallax + left / scale) % BackdropPainter.LayerWidth;
        // Inset the source rectangle by half a texel at the top and bottom. The texture repeats, so filtering would otherwise blend the top edge with the
        // bottom edge.
        var source = new Rectangle(from * pixels, 0.5f, width / scale * pixels, 1 - texture.Height);
        var target = new Rectangle(left, layer.Top * scale, width, (layer.Bottom - layer.Top) * scale);
        Raylib.DrawTexturePro(texture, source, target, default, 0, Color.White.MultiplyAlpha(alpha));
    }

    /// <param name="isFarthest">Whether the sky is visible through the transparent parts of the layer.</param>
    private static RenderTexture2D PaintLayer(BackdropLayer layer, float scale, string backdrop, bool isFarthest)
    {
        int across, down;
        RenderTexture2D large;
        // On high screens, the texture can exceed the maximum size of the graphics chip. Then paint the layer with a lower resolution.
        while (true)
        {
            (across, down) = ((int)(BackdropPainter.LayerWidth * scale), (int)((layer.Bottom - layer.Top) * scale));
            large = Raylib.LoadRenderTexture(across * 2, down * 2);
            if (scale <= MinScale || Rlgl.FramebufferComplete(large.Id))
                break;
            Raylib.UnloadRenderTexture(large);
            scale = MathF.Max(scale * 0.75f, MinScale);
        }
        RenderTexture2D small = Raylib.LoadRenderTexture(across, down);
        Rlgl.DisableBackfaceCulling();
        Raylib.BeginTextureMode(large);
        Raylib.ClearBackground(new Color(130, 84, 150, 0));
        Rlgl.Scalef(across * 2 / BackdropPainter.LayerWidth, across * 2 / BackdropPainter.LayerWidth, 1);
        Rlgl.Translatef(0, -layer.Top, 0);
        if (isFarthest)
        {
            // By default, a transparent colour on top of an opaque one makes the texture transparent, so that the sky would shine through.
            Rlgl.SetBlendFactorsSeparate(Rlgl.SRC_ALPHA, Rlgl.ONE_MINUS_SRC_ALPHA, Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA, Rlgl.FUNC_ADD, Rlgl.FUNC_ADD);
            Raylib.BeginBlendMode(BlendMode.CustomSeparate);
        }
        BackdropPainter.PaintLayer(layer, backdrop);
        Raylib.EndBlendMode();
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
