using Frameward.App.DebugViews;
using Frameward.Presentation;

namespace Frameward.App.Tests.Editor;

public class DebugViewTests : EditorTest
{
    private readonly Viewer _viewer = new();

    public DebugViewTests() => Loop.Attach(_viewer);

    [Fact]
    public void TheDrawersShowAHurtBoxAndForAMomentTheBoxOfABlow()
    {
        Play("+1 tap F3");
        Assert.Equal(12, _viewer.Lines.Length);
        Play("+1 tap J");
        FramesUntil(() => _viewer.Lines.Length == 24);
        Assert.Equal(Hero.GetPosition().vector3.X + 2.2f, _viewer.Lines.Max(line => line.To.X), 0.15f);
        FramesUntil(() => _viewer.Lines.Length == 12, most: 30);
        Play("+1 tap F3");
        Assert.Empty(_viewer.Lines);
    }

    [Fact]
    public void ATrackKeepsItsLastPlacesAndNoneTwice()
    {
        var track = new SceneObject("Walker").Add<TrackMovePoint>();
        track.pointCount = 3;
        foreach (float x in new[] { 1, 2, 3, 4, 4, 4 })
        {
            track.Object.At = new Vec3(x, 0, 0);
            Frames(1);
        }
        Assert.Equal([(2f, 3f), (3f, 4f)], _viewer.Lines.Where(line => line.Color.G > 0).Select(line => (line.From.X, line.To.X)));
    }

    [Fact]
    public void TheCameraFollowsItsSlidersWhileTheSwitchIsOn()
    {
        Play("+1 tap F5");
        var view = (CameraDebugView)BattleUIManager.Instance.Find<CameraDebugView>()!;
        Assert.Equal((52, "5.2"), (view.YSlider.Value, view.YNum.Text));
        view.YSlider.Value = 80;
        Frames(2);
        view.Toggle.On = false;
        view.YSlider.Value = 20;
        Frames(2);
        Assert.Equal(8, BattleView.Camera.CameraTransform!.WorldAt.Y, 0.01f);
        Assert.False(view.Root.Active);
    }

    [Fact]
    public void KeysOpenTheHerosNumbersAndTheDownloadButtons()
    {
        Play("+1 down Alpha1");
        Assert.Empty(_viewer.Pieces);
        Play("+1 up Alpha1");
        Assert.StartsWith($"HP {Hero.Attr.HP}", _viewer.Pieces[0].Text);

        Play("+1 tap Alpha1", "+1 tap F6", $"+1 click 280 {Screen.Height - 370}");
        Assert.Equal(2, _viewer.Pieces.Length);
        Assert.Contains("No download in progress.", Lines);
    }

    /// <summary>Keeps what was drawn last.</summary>
    private sealed class Viewer : IViewer
    {
        public SketchLine[] Lines { get; private set; } = [];
        public OverlayPiece[] Pieces { get; private set; } = [];

        public void Draw() => (Lines, Pieces) = ([.. Shown.Sketch], [.. Shown.Overlay]);
        public float Measure(ReadOnlySpan<char> text, float size, Face face) => text.Length * size / 2;
        public Pixels Grab() => throw new NotSupportedException();
        public void Read(InputFeed into) { }
        public void Present() { }
        public void Forget(Asset asset) { }
        public void Close() { }
    }
}
