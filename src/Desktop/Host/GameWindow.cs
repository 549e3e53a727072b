using System.Diagnostics;
using Frameward.Desktop.Drawing;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>The native window: draws the scene and the interface, and feeds input.</summary>
internal sealed class GameWindow : IWindow
{
    /// <summary>Milliseconds of a frame of loading in which pictures and meshes are made.</summary>
    private const int LoadingShare = 30;

    private readonly Devices _devices = new();
    private readonly BackdropPictures _backdrop = new();
    private readonly ScenePainter _scene;
    private readonly PortraitPainter _portraits;
    private readonly SpritePictures _sprites;
    private readonly InterfacePainter _interface;
    private readonly FinishPainter _finish;

    /// <summary>What was read, and needs meshes or pictures before it can be drawn.</summary>
    private readonly Queue<Asset> _coming = [];

    public GameWindow(int width, int height, bool waitForScreen)
    {
        WindowStart.Open(width, height, "Frameward", waitForScreen);
        Raylib.SetWindowMinSize(640, 360);
        Raylib.SetExitKey(KeyboardKey.Null);
        _scene = new ScenePainter(WindowStart.IsSoftware);
        _portraits = new PortraitPainter(_scene);
        _sprites = new SpritePictures(_portraits);
        _interface = new InterfacePainter(_sprites);
        _finish = new FinishPainter(WindowStart.IsSoftware);
    }

    public void ReadInput(InputQueue into) => _devices.Read(into);

    public void Draw()
    {
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        if (width < 1 || height < 1 || Application.IsPaused)
            return;
        _sprites.Prepare(height);
        _backdrop.Prepare(height);
        _portraits.PaintNext();
        bool isHidden = IsWorldHidden();
        if (!isHidden)
            _backdrop.Show(World.Environment.Backdrop);
        PrepareComing(isHidden);

        Raylib.BeginDrawing();
        Raylib.ClearBackground(Colors.From(World.Environment.SkyColor));
        Camera? main = World.MainCamera;
        foreach (Camera camera in RenderList.Cameras)
            if (!isHidden && camera.Object.Get<Canvas>() == null)
                DrawWorld(camera, camera == main, width, height);
        DrawInterface(width, height);
    }

    public Bitmap CaptureFrame()
    {
        Rlgl.DrawRenderBatchActive();
        Image image = Raylib.LoadImageFromScreen();
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8);
        Bitmap pixels = Copy(image);
        Raylib.UnloadImage(image);
        return pixels;

        static unsafe Bitmap Copy(in Image image) =>
            new(image.Width, image.Height, new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * 3).ToArray());
    }

    /// <summary>Events are not read here, as the library's own end of a frame does, but when the next frame asks for them.</summary>
    public void Present()
    {
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();
    }

    public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => _interface.Measure(text, size, face);

    public void Preload(Asset asset)
    {
        if (asset is Model or Sprite or Backdrop or SceneFile { Floor: not null })
            _coming.Enqueue(asset);
    }

    public void Release(Asset asset)
    {
        if (asset is Model model)
            _scene.Forget(model);
        else if (asset is Sprite sprite)
            _sprites.Forget(sprite);
    }

    public void Close() => Raylib.CloseWindow();

    /// <summary>
    /// One thing in each frame, so that none has to make a whole room; more of them while nothing of the world is seen, so that a battle does not
    /// begin with what its loading has left. What is not ready when it is seen is made then.
    /// </summary>
    private void PrepareComing(bool isHidden)
    {
        long began = Stopwatch.GetTimestamp();
        do
            PrepareNext();
        while (isHidden && _coming.Count > 0 && Stopwatch.GetElapsedTime(began).TotalMilliseconds < LoadingShare);
    }

    private void PrepareNext()
    {
        while (_coming.TryPeek(out Asset? gone) && !gone.IsLoaded)
            _coming.Dequeue();
        if (!_coming.TryPeek(out Asset? next) || next is Backdrop backdrop && !_backdrop.PaintNext(backdrop))
            return;
        _coming.Dequeue();
        if (next is Model model)
            _scene.Expect(model);
        else if (next is Sprite sprite)
            _sprites.Get(sprite);
        else if (next is SceneFile { Floor: { } floor })
            _scene.Expect(floor);
    }

    /// <summary>Behind a loading screen, or in the dark between two rooms.</summary>
    private static bool IsWorldHidden()
    {
        foreach (Canvas canvas in RenderList.Canvases)
            if (canvas.CoversScreen())
                return true;
        return false;
    }

    /// <summary>The main camera sees the stage; others only draw what stands on their layers, over the picture so far.</summary>
    private void DrawWorld(Camera camera, bool isMain, int width, int height)
    {
        Eye eye = Eye.Of(camera, width / (float)height);
        bool withStage = isMain && !camera.HidesBackground;
        _scene.Prepare(camera, eye, withStage);
        if (!withStage)
        {
            if (camera.HidesBackground)
                DrawBlackout(camera.BackgroundImage, width, height);
            ClearDepth();
            _scene.Draw(eye, width, height);
            return;
        }
        if (_finish.IsWanted(camera))
        {
            _finish.Begin(width, height);
            Raylib.ClearBackground(Colors.From(World.Environment.SkyColor));
            DrawStage(eye, width * _finish.Larger, height * _finish.Larger);
            _finish.End(camera, width, height);
        }
        else
        {
            DrawStage(eye, width, height);
        }
        _interface.Begin(width, height);
        FinishPainter.DrawVignette(camera, _interface, width, height);
        _interface.End();
    }

    private void DrawBlackout(Sprite? picture, int width, int height)
    {
        Raylib.ClearBackground(Color.Black);
        if (picture == null)
            return;
        UiVertex a = new(new(0, 0), EngineColor.White, new(0, 1)), b = new(new(width, 0), EngineColor.White, new(1, 1)),
            c = new(new(width, height), EngineColor.White, new(1, 0)), d = new(new(0, height), EngineColor.White, new(0, 0));
        _interface.Begin(width, height);
        _interface.DrawTriangles(picture, [a, b, c, a, c, d]);
        _interface.End();
    }

    private void DrawStage(in Eye eye, int width, int height)
    {
        Flat.Begin(width, height);
        _backdrop.DrawBehind(width, height, eye.At.X);
        _scene.Draw(eye, width, height);
        Flat.Begin(width, height);
        _backdrop.DrawInFront(width, height, eye.At.X, _scene.Feet);
        Flat.End();
    }

    private void DrawInterface(int width, int height)
    {
        foreach (Canvas canvas in RenderList.Canvases)
        {
            _interface.Begin(width, height);
            canvas.Draw(_interface);
            _interface.End();
            if (HoldsModels(canvas))
                DrawWorld(canvas.Camera, false, width, height);
        }
        if (RenderList.DebugUi.Count == 0)
            return;
        _interface.Begin(width, height);
        foreach (DebugUiElement piece in RenderList.DebugUi)
            DrawOverlay(piece);
        _interface.End();
    }

    /// <summary>Models and effects below a canvas stand before its pictures.</summary>
    private static bool HoldsModels(Canvas canvas)
    {
        foreach (ModelInstance view in RenderList.Models)
            if (IsBelow(view.Object, canvas.Object))
                return true;
        foreach (EffectInstance view in RenderList.Effects)
            if (IsBelow(view.Object, canvas.Object))
                return true;
        return false;
    }

    private static bool IsBelow(SceneObject o, SceneObject top)
    {
        for (SceneObject? above = o.Parent; above != null; above = above.Parent)
            if (above == top)
                return true;
        return false;
    }

    private static void ClearDepth()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Panels and texts of developers, over everything.</summary>
    private void DrawOverlay(in DebugUiElement piece)
    {
        const float size = 15;
        Rect area = piece.Area;
        if (piece.Kind != DebugUiKind.Text)
        {
            EngineColor fill = piece.Held ? Palette.Teal : piece.Kind == DebugUiKind.Button ? Palette.Plum : Palette.Ink with { A = 0.94f };
            UiVertex a = new(new(area.X, area.Y), fill), b = new(new(area.Right, area.Y), fill),
                c = new(new(area.Right, area.Top), fill), d = new(new(area.X, area.Top), fill);
            _interface.DrawTriangles(null, [a, b, c, a, c, d]);
        }
        float line = area.Top - size;
        foreach (ReadOnlySpan<char> text in piece.Text.AsSpan().EnumerateLines())
        {
            _interface.DrawText(new TextDrawCall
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
