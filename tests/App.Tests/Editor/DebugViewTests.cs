using Frameward.App.DebugViews;
using Frameward.Presentation;

namespace Frameward.App.Tests.Editor;

public class DebugViewTests : EditorTest
{
    private readonly DebugUiCaptureWindow _window = new();

    public DebugViewTests() => MainLoop.Attach(_window);

    [Fact]
    public void HitBoxOverlayShowsHurtAndAttackBoxes()
    {
        PlayInput("+1 tap F3");
        Assert.Equal(12, _window.Lines.Length);
        PlayInput("+1 tap J");
        RunUntil(() => _window.Lines.Length == 24);
        Assert.Equal(Hero.GetPosition().vector3.X + 2.2f, _window.Lines.Max(line => line.To.X), 0.15f);
        RunUntil(() => _window.Lines.Length == 12, maxFrames: 30);
        PlayInput("+1 tap F3");
        Assert.Empty(_window.Lines);
    }

    [Fact]
    public void MovementTrackKeepsLatestDistinctPositions()
    {
        var track = new SceneObject("Walker").Add<TrackMovePoint>();
        track.pointCount = 3;
        foreach (float x in new[] { 1, 2, 3, 4, 4, 4 })
        {
            track.SceneObject.Position = new Vec3(x, 0, 0);
            RunFrames(1);
        }
        Assert.Equal([(2f, 3f), (3f, 4f)], _window.Lines.Where(line => line.Color.G > 0).Select(line => (line.From.X, line.To.X)));
    }

    [Fact]
    public void CameraUsesSliderValuesWhileToggleIsOn()
    {
        PlayInput("+1 tap F5");
        var view = (CameraDebugView)BattleUIManager.Instance.Find<CameraDebugView>()!;
        Assert.Equal((52, "5.2"), (view.YSlider.Value, view.YNum.Text));
        view.YSlider.Value = 80;
        RunFrames(2);
        view.Toggle.IsOn = false;
        view.YSlider.Value = 20;
        RunFrames(2);
        Assert.Equal(8, BattleView.Camera.CameraTransform!.WorldPosition.Y, 0.01f);
        Assert.False(view.Root.Active);
    }

    [Fact]
    public void DebugKeysShowHeroStatsAndDownloadButtons()
    {
        PlayInput("+1 down Alpha1");
        Assert.Empty(_window.UiElements);
        PlayInput("+1 up Alpha1");
        Assert.StartsWith($"HP {Hero.Attr.HP}", _window.UiElements[0].Text);

        PlayInput("+1 tap Alpha1", "+1 tap F6", $"+1 click 280 {Screen.Height - 370}");
        Assert.Equal(2, _window.UiElements.Length);
        Assert.Contains("No download in progress.", NonErrorLogLines);
    }

    /// <summary>Stores the debug UI of the last frame.</summary>
    private sealed class DebugUiCaptureWindow : IWindow
    {
        public DebugLine[] Lines { get; private set; } = [];
        public DebugUiElement[] UiElements { get; private set; } = [];

        public void Draw() => (Lines, UiElements) = ([.. RenderRegistry.DebugLines], [.. RenderRegistry.DebugUi]);
        public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
        public Bitmap CaptureFrame() => throw new NotSupportedException();
        public void ReadInput(InputQueue into) { }
        public void Present() { }
        public void Release(Asset asset) { }
        public void Close() { }
    }
}
