/*
 * Turns the world, its cameras and its canvases into the frame shown in the window, and uploads
 * assets ahead of their use. Draw renders the cameras first and the canvases over them, and
 * Present then swaps the buffers to show the result. The renderers build on each other: portraits
 * use the scene renderer, sprite textures use the portraits, and the UI uses the sprite textures.
 * SchedulePreload fills a queue that Draw works off a little per frame, faster while a canvas
 * covers the world.
 */
using System.Diagnostics;
using Frameward.Desktop.Rendering;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>The native game window. It draws each frame and reads user input.</summary>
internal sealed class GameWindow : IWindow
{
    /// <summary>The time budget per frame for creating textures and meshes while a loading screen or another full-screen view covers the world.</summary>
    private const int PreloadBudgetMs = 30;

    /// <summary>
    /// Field initializers run before the constructor body, so this object and the backdrop renderer
    /// are created before the window is open. Their constructors must not need a graphics context.
    /// </summary>
    private readonly InputDevices _input = new();
    private readonly BackdropRenderer _backdropRenderer = new();
    private readonly SceneRenderer _sceneRenderer;
    private readonly PortraitRenderer _portraitRenderer;
    private readonly SpriteTextureCache _spriteTextures;
    private readonly UiRenderer _uiRenderer;
    private readonly PostProcessor _postProcessor;

    /// <summary>Assets that are loaded but not yet uploaded to the GPU.</summary>
    private readonly Queue<Asset> _preloadQueue = [];

    public GameWindow(int width, int height, bool usesVSync)
    {
        // The window comes first because it brings the graphics context in which the renderers
        // below create their resources.
        NativeWindow.Open(width, height, "Frameward", usesVSync);
        Raylib.SetWindowMinSize(640, 360);
        // Without this, raylib would treat Escape as a request to close the window.
        Raylib.SetExitKey(KeyboardKey.Null);
        _sceneRenderer = new SceneRenderer(NativeWindow.IsSoftwareRendered);
        _portraitRenderer = new PortraitRenderer(_sceneRenderer);
        _spriteTextures = new SpriteTextureCache(_portraitRenderer);
        _uiRenderer = new UiRenderer(_spriteTextures);
        _postProcessor = new PostProcessor(NativeWindow.IsSoftwareRendered);
    }

    public void ReadInput(InputQueue into) => _input.ReadInto(into);

    public void Draw()
    {
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        // A minimized window can report a size of zero, which would also spoil the aspect ratio
        // computed from width and height.
        if (width < 1 || height < 1 || Application.IsPaused)
            return;
        _spriteTextures.SetScreenHeight(height);
        _backdropRenderer.SetScreenHeight(height);
        _portraitRenderer.RenderNext();
        bool isHidden = IsWorldHidden();
        if (!isHidden)
            _backdropRenderer.SetBackdrop(World.Environment.Backdrop);
        PreloadAssets(isHidden);

        Raylib.BeginDrawing();
        Raylib.ClearBackground(ColorHelper.FromEngineColor(World.Environment.SkyColor));
        Camera? main = World.MainCamera;
        // Cameras that sit on a canvas object are left out here, because DrawUi draws canvas
        // cameras after their canvas. DrawUi runs even when the world is hidden, since the
        // covering canvas is part of it.
        foreach (Camera camera in RenderRegistry.Cameras)
            if (!isHidden && camera.SceneObject.Get<Canvas>() == null)
                DrawCameraView(camera, camera == main, width, height);
        DrawUi(width, height);
    }

    public unsafe Bitmap CaptureFrame()
    {
        // Shapes still waiting in the batch would be missing from the pixels read below.
        Rlgl.DrawRenderBatchActive();
        // Do not call LoadImageFromScreen, because on some systems, it multiplies the size by the display scale, although the frame is not scaled.
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        var image = new Image
        {
            Data = Rlgl.ReadScreenPixels(width, height),
            Width = width,
            Height = height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8
        };
        // Drops the alpha channel, which leaves three bytes per pixel. The call replaces the
        // native buffer, so image.Data must be read after it.
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8);
        // ToArray copies the pixels into managed memory, so the bitmap stays valid after
        // UnloadImage frees the native buffer. A 640 by 360 frame takes 691,200 bytes.
        var pixels = new Bitmap(width, height, new ReadOnlySpan<byte>(image.Data, width * height * 3).ToArray());
        Raylib.UnloadImage(image);
        return pixels;
    }

    /// <summary>Displays the rendered frame. Does not call raylib's EndDrawing, because that would poll input events a second time.</summary>
    public void Present()
    {
        // EndDrawing would have flushed the batch. As it is not called, the flush happens here, or
        // the last shapes would miss the frame.
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();
    }

    public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => _uiRenderer.MeasureText(text, size, face);

    public void SchedulePreload(Asset asset)
    {
        if (asset is Model or Sprite or Backdrop or SceneFile { Floor: not null })
            _preloadQueue.Enqueue(asset);
    }

    /// <summary>
    /// The preload queue is not searched for the asset. PreloadNextAsset drops entries that are no
    /// longer loaded when they reach the head.
    /// </summary>
    public void Release(Asset asset)
    {
        if (asset is Model model)
            _sceneRenderer.Unload(model);
        else if (asset is Sprite sprite)
            _spriteTextures.Unload(sprite);
    }

    public void Close() => Raylib.CloseWindow();

    /// <summary>Creates textures and meshes in advance to avoid stutter: one per frame, or several while the world is hidden.</summary>
    private void PreloadAssets(bool isHidden)
    {
        long startTime = Stopwatch.GetTimestamp();
        // The time is checked after each step, so at least one step runs per frame and the last
        // may overrun the budget. With steps of 12 ms, the checks at 12 and 24 ms pass and the one
        // at 36 ms stops the loop after three.
        do
            PreloadNextAsset();
        while (isHidden && _preloadQueue.Count > 0 && Stopwatch.GetElapsedTime(startTime).TotalMilliseconds < PreloadBudgetMs);
    }

    private void PreloadNextAsset()
    {
        while (_preloadQueue.TryPeek(out Asset? unloaded) && !unloaded.IsLoaded)
            _preloadQueue.Dequeue();
        // A backdrop stays at the head of the queue until PaintNextLayer returns true, so its work
        // spreads over several calls and later assets wait behind it. Once finished, it is
        // dequeued below and matches none of the branches.
        if (!_preloadQueue.TryPeek(out Asset? next) || next is Backdrop backdrop && !_backdropRenderer.PaintNextLayer(backdrop))
            return;
        _preloadQueue.Dequeue();
        if (next is Model model)
            _sceneRenderer.Preload(model);
        else if (next is Sprite sprite)
            _spriteTextures.Get(sprite);
        else if (next is SceneFile { Floor: { } floor })
            _sceneRenderer.Preload(floor);
    }

    /// <summary>Returns whether a canvas, such as a loading screen, covers the whole screen.</summary>
    private static bool IsWorldHidden()
    {
        foreach (Canvas canvas in RenderRegistry.Canvases)
            if (canvas.CoversScreen())
                return true;
        return false;
    }

    /// <summary>
    /// Renders the scene from a camera. Only the main camera draws the floor and the backdrop. All other cameras add models and effects on top of the frame.
    /// </summary>
    private void DrawCameraView(Camera camera, bool isMain, int width, int height)
    {
        // The cast prevents integer division, which would turn 1280 by 720 into 1 instead of about
        // 1.78.
        Viewpoint viewpoint = Viewpoint.FromCamera(camera, width / (float)height);
        // A main camera that replaces the background takes the short path below, without floor,
        // backdrop or vignette.
        bool includesStage = isMain && !camera.ReplaceBackground;
        _sceneRenderer.Prepare(camera, viewpoint, includesStage);
        if (!includesStage)
        {
            if (camera.ReplaceBackground)
                DrawCameraBackground(camera.BackgroundImage, width, height);
            // Old depth values would hide these models behind things drawn earlier. The colors
            // stay, so the models appear on top of the picture so far.
            ClearDepthBuffer();
            _sceneRenderer.Draw(viewpoint, width, height);
            return;
        }
        if (_postProcessor.NeedsRenderTarget())
        {
            _postProcessor.Begin(width, height);
            // The render target has pixels of its own, which the clear in Draw did not reach.
            Raylib.ClearBackground(ColorHelper.FromEngineColor(World.Environment.SkyColor));
            // The world is drawn larger than the window by this factor. With a factor of 2, a 1280
            // by 720 window is drawn at 2560 by 1440, and End receives the window's size again.
            DrawWorld(viewpoint, width * _postProcessor.SupersamplingFactor, height * _postProcessor.SupersamplingFactor);
            _postProcessor.End(width, height);
        }
        else
        {
            DrawWorld(viewpoint, width, height);
        }
        _uiRenderer.Begin(width, height);
        PostProcessor.DrawVignette(_uiRenderer, width, height);
        _uiRenderer.End();
    }

    private void DrawCameraBackground(Sprite? sprite, int width, int height)
    {
        Raylib.ClearBackground(Color.Black);
        if (sprite == null)
            return;
        // Screen y points up while texture v points down, so the lower left corner takes (0, 1).
        // The image is stretched to the window whatever its own proportions.
        UiVertex a = new(new(0, 0), EngineColor.White, new(0, 1)), b = new(new(width, 0), EngineColor.White, new(1, 1)),
            c = new(new(width, height), EngineColor.White, new(1, 0)), d = new(new(0, height), EngineColor.White, new(0, 0));
        _uiRenderer.Begin(width, height);
        _uiRenderer.DrawTriangles(sprite, [a, b, c, a, c, d]);
        _uiRenderer.End();
    }

    /// <summary>
    /// Draws from back to front: backdrop, scene, then the foreground layers. The positions of
    /// moving models are read after the scene is drawn, and screen-space drawing is begun again
    /// because the scene was drawn in between.
    /// </summary>
    private void DrawWorld(in Viewpoint viewpoint, int width, int height)
    {
        ScreenSpaceDrawing.Begin(width, height);
        _backdropRenderer.DrawBackground(width, height, viewpoint.Position.X);
        _sceneRenderer.Draw(viewpoint, width, height);
        ScreenSpaceDrawing.Begin(width, height);
        _backdropRenderer.DrawForeground(width, height, viewpoint.Position.X, _sceneRenderer.MovingModelViewportPositions);
        ScreenSpaceDrawing.End();
    }

    private void DrawUi(int width, int height)
    {
        foreach (Canvas canvas in RenderRegistry.Canvases)
        {
            _uiRenderer.Begin(width, height);
            canvas.Draw(_uiRenderer);
            _uiRenderer.End();
            // A canvas's models are drawn before the next canvas, so later canvases can cover
            // them. Passing false for the main camera keeps floor and backdrop out.
            if (HasModelsOrEffects(canvas))
                DrawCameraView(canvas.Camera, false, width, height);
        }
        if (RenderRegistry.DebugUi.Count == 0)
            return;
        _uiRenderer.Begin(width, height);
        foreach (DebugUiElement element in RenderRegistry.DebugUi)
            DrawDebugUiElement(element);
        _uiRenderer.End();
    }

    /// <summary>Returns whether a canvas has models or effects among its children.</summary>
    private static bool HasModelsOrEffects(Canvas canvas)
    {
        foreach (ModelInstance view in RenderRegistry.Models)
            if (IsDescendantOf(view.SceneObject, canvas.SceneObject))
                return true;
        foreach (EffectInstance view in RenderRegistry.Effects)
            if (IsDescendantOf(view.SceneObject, canvas.SceneObject))
                return true;
        return false;
    }

    private static bool IsDescendantOf(SceneObject child, SceneObject ancestor)
    {
        // The walk starts at the parent, so an object does not count as its own descendant.
        for (SceneObject? parent = child.Parent; parent != null; parent = parent.Parent)
            if (parent == ancestor)
                return true;
        return false;
    }

    private static void ClearDepthBuffer()
    {
        // Pending shapes must be drawn before the mask is set, or they would lose their colors.
        Rlgl.DrawRenderBatchActive();
        // ClearScreenBuffers clears color and depth together. Masking the color channels limits it
        // to depth, and unmasking them afterwards lets later drawing show again.
        Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Draws a debug panel or text on top of everything else.</summary>
    private void DrawDebugUiElement(in DebugUiElement element)
    {
        const float size = 15;
        Rect area = element.Area;
        if (element.Kind != DebugUiElementKind.Text)
        {
            // Being held takes precedence over the kind, so a held button is teal and not plum.
            EngineColor fill = element.IsHeld ? Palette.Teal : element.Kind == DebugUiElementKind.Button ? Palette.Plum : Palette.Ink with { A = 0.94f };
            UiVertex a = new(new(area.X, area.Y), fill), b = new(new(area.Right, area.Y), fill),
                c = new(new(area.Right, area.Top), fill), d = new(new(area.X, area.Top), fill);
            _uiRenderer.DrawTriangles(null, [a, b, c, a, c, d]);
        }
        // With y pointing up, lines step downwards by 18.75. For an area whose top is at 100, the
        // first two lines are placed at 85 and 66.25.
        float line = area.Top - size;
        foreach (ReadOnlySpan<char> text in element.Text.AsSpan().EnumerateLines())
        {
            _uiRenderer.DrawText(new TextDrawCall
            {
                Text = text,
                Position = new(area.X + 5, line),
                Direction = new(1, 0),
                Up = new(0, 1),
                Size = size,
                TopColor = Palette.Cream,
                BottomColor = Palette.Cream
            });
            line -= size * 1.25f;
        }
    }
}
