/*
 * Checks that tweens move one object over frames of 1/60 s. Each test starts its tweens, runs a
 * counted number of frames and compares the position, so 30 frames stand for 0.5 s. Where the
 * exact end matters, a few more frames are run.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Animation;

public sealed class TweenTests : EngineTest
{
    private readonly SceneObject _o;

    public TweenTests() => _o = new SceneObject("Lift");

    [Fact]
    public void ChainedTweenStartsWhenPreviousTweenEnds()
    {
        var events = new List<string>();
        // Then returns the second tween, so the last OnComplete belongs to the way back.
        Tweens.Move(_o, new Vec3(6, 0, 0), 0.5f).SetEase(Ease.Linear).OnComplete(() => events.Add("there"))
            .Then(Tweens.Move(_o, Vec3.Zero, 0.5f).SetEase(Ease.Linear)).OnComplete(() => events.Add("back"));
        RunFrames(15);
        Assert.Equal(3, _o.Position.X, 0.02f);
        RunFrames(15);
        Assert.Equal((6f, "there"), (_o.Position.X, string.Join(' ', events)));
        RunFrames(31);
        Assert.Equal((0f, "there back"), (_o.Position.X, string.Join(' ', events)));
    }

    [Fact]
    public void StoppedTweenDoesNotComplete()
    {
        Tweens.MoveX(_o, 6, 1).SetEase(Ease.Linear).OnComplete(() => Assert.Fail("a stopped tween must not complete"));
        Tweens.MoveY(_o, 6, 1).SetDelay(0.5f);
        RunFrames(30);
        // The first tween is half done at 3, and the second is still in its delay. Both count as
        // stopped, and a second Stop finds nothing.
        Assert.Equal(2, Tweens.Stop(_o));
        RunFrames(60);
        Assert.Equal((3, 0), (MathF.Round(_o.Position.X), _o.Position.Y));
        Assert.Equal(0, Tweens.Stop(_o));
    }

    [Fact]
    public void RealTimeTweenIgnoresTimeScale()
    {
        Clock.TimeScale = 0;
        Tweens.MoveX(_o, 4, 0.5f).SetEase(Ease.Linear).SetLoopCount(2, alternate: true).UseRealTime();
        // This tween is far shorter than a frame, and its repetitions must not keep a frame from
        // returning.
        Tweens.MoveY(_o, 4, 0.0001f).SetLoopCount(0).UseRealTime();
        RunFrames(45);
        // After 0.75 s the second, reversed pass is half done: 4 * 0.5 = 2.
        Assert.Equal(2, _o.Position.X, 0.05f);
        RunFrames(20);
        Assert.Equal(0, _o.Position.X);
    }

    [Fact]
    public void RotationAndPathTweensReachTheirTargets()
    {
        Tweens.Rotate(_o, new Vec3(0, 450, 0), 0.5f);
        Tweens.MoveAlong(_o, [new Vec3(1, 5, 0), new Vec3(2, 0, 0)], 1).SetEase(Ease.Linear);
        RunFrames(30);
        // Both parts of the path have the same length, so half the time ends at the corner.
        Assert.Equal(5, _o.Position.Y, 0.05f);
        RunFrames(31);
        // A rotation to 450 degrees reads back as 450 - 360 = 90.
        Assert.Equal((90, new Vec3(2, 0, 0)), (MathF.Round(_o.EulerAngles.Y), _o.Position));
    }
}
