/*
 * Starts tweens on one scene object, runs a number of frames and reads its position or angle. The
 * expected values rest on 60 frames a second: 15 frames of a linear half-second move from 0 to 6
 * give 3.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Motion;

public sealed class TweenTests : EngineTest
{
    private readonly SceneObject o;

    public TweenTests() => o = new SceneObject("Lift");

    [Fact]
    public void It_ends_where_it_should_then_the_next_begins()
    {
        var heard = new List<string>();
        Tweens.Move(o, new Vec3(6, 0, 0), 0.5f).By(Ease.Line).WhenDone(() => heard.Add("there"))
            .Then(Tweens.Move(o, Vec3.Zero, 0.5f).By(Ease.Line)).WhenDone(() => heard.Add("back"));
        Frames(15);
        Assert.Equal(3, o.At.X, 0.02f);
        Frames(15);
        Assert.Equal((6f, "there"), (o.At.X, string.Join(' ', heard)));
        // One frame more than the half second needs, as slack for the hand-over.
        Frames(31);
        Assert.Equal((0f, "there back"), (o.At.X, string.Join(' ', heard)));
    }

    [Fact]
    public void Stopping_leaves_it_where_it_is_without_its_end()
    {
        Tweens.MoveX(o, 6, 1).By(Ease.Line).WhenDone(() => Assert.Fail("it was stopped"));
        Tweens.MoveY(o, 6, 1).After(0.5f);
        Frames(30);
        // The count of 2 includes the Y move, whose delay has kept it at 0 so far.
        Assert.Equal(2, Tweens.Stop(o));
        Frames(60);
        Assert.Equal((3, 0), (MathF.Round(o.At.X), o.At.Y));
        Assert.Equal(0, Tweens.Stop(o));
    }

    [Fact]
    public void A_repeated_one_goes_back_and_forth_in_real_time()
    {
        // Stops scaled time, so only real-time tweens can move.
        Clock.Scale = 0;
        Tweens.MoveX(o, 4, 0.5f).By(Ease.Line).Repeat(2, back: true).RealTime();
        Tweens.MoveY(o, 4, 0.0001f).Repeat(0).RealTime();
        // 0.75 seconds: one run forth and half a run back, hence 2.
        Frames(45);
        Assert.Equal(2, o.At.X, 0.05f);
        Frames(20);
        Assert.Equal(0, o.At.X);
    }

    [Fact]
    public void Turning_adds_and_a_path_passes_all_points()
    {
        // 450 degrees is a full turn plus 90.
        Tweens.Turn(o, new Vec3(0, 450, 0), 0.5f);
        Tweens.Along(o, [new Vec3(1, 5, 0), new Vec3(2, 0, 0)], 1).By(Ease.Line);
        Frames(30);
        Assert.Equal(5, o.At.Y, 0.05f);
        Frames(31);
        Assert.Equal((90, new Vec3(2, 0, 0)), (MathF.Round(o.Euler.Y), o.At));
    }
}
