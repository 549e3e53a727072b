/*
 * Plays small clips from memory on scene objects and checks positions, rotations, visibility and
 * events. Seek applies the state at a given time directly, while Play followed by RunFrames lets
 * time pass. The later tests cover clips that hide the very object their player sits on, where the
 * player must keep running to show it again.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Animation;

public sealed class AnimationPlayerTests : EngineTest
{
    [Fact]
    public void ClipAnimatesObjectsAndRaisesMarkerEvents()
    {
        var files = new MemorySource();
        files["Opens.clip.json"] = """
            {
              "ms": 400, "loop": true, "marks": [[200, "creak"]],
              "tracks": {
                "": { "move": [[0, 0, 0, 0], [400, 0, 2, 0]], "line": true },
                "Wing": { "turn": [[0, 0, 0, 0], [200, 10, 0, 0]], "line": true },
                "Wing/Bolt": { "turn": [[0, 0, 0, 0], [200, 0, 90, 0]], "on": [[0, 1], [300, 0]], "line": true }
              }
            }
            """;
        Assets.AddSource(files);
        var gate = new SceneObject("Gate") { Position = new Vec3(5, 1, 0) };
        var wing = new SceneObject("Wing", gate) { EulerAngles = new Vec3(180, 0, 0) };
        var bolt = new SceneObject("Bolt", wing) { EulerAngles = new Vec3(15, 10, 0) };
        var player = gate.Add<AnimationPlayer>();
        var events = new List<string>();
        player.MarkerReached.Add(events.Add);
        player.EndReached.Add(() => events.Add("end"));
        player.Clip = Assets.Load<AnimationClip>("Opens");

        player.Seek(0.2f);
        // The clip moves relative to the starting position: halfway through, the offset is 1, and
        // 1 + 1 gives 2.
        Assert.Equal((2f, true), (gate.Position.Y, bolt.Active));
        // The turn is added to the starting angles, so Y is 10 + 90 = 100. The remainder makes a Z
        // of 360 count as 0.
        Assert.Equal((15f, 100f, 0f), (MathF.Round(bolt.EulerAngles.X), MathF.Round(bolt.EulerAngles.Y), MathF.Round(bolt.EulerAngles.Z) % 360));
        // An X angle of 190 has several Euler forms, so the test compares where the rotation
        // points the up vector.
        Assert.True(Vec3.Distance(Quat.FromEuler(new Vec3(190, 0, 0)).Rotate(Vec3.Up), wing.Rotation.Rotate(Vec3.Up)) < 0.001f);
        player.Seek(0.3f);
        Assert.False(bolt.Active);

        player.Play();
        RunFrames(50);
        // The frames cover two rounds of 400 ms, each with its marker at 200 ms. The seeks above
        // have added no event, although they reached the marker.
        Assert.Equal("creak end creak end", string.Join(' ', events));
        Assert.True(player.IsPlaying);

        // The clip hides the bolt at 300 ms, which disables the remover and clears the clip while
        // the player is still applying it. The player must cope with that, and the bolt stays
        // hidden.
        bolt.Add<ClipRemover>().Player = player;
        player.Play();
        RunFrames(20);
        Assert.Null(player.Clip);
        Assert.False(bolt.Active);
    }

    [Fact]
    public void ClipShowsItsOwnObjectAgain()
    {
        Assets.AddSource(new MemorySource { ["Blinks.clip.json"] = """{ "ms": 400, "tracks": { "": { "on": [[0, 0], [200, 1]] } } }""" });
        var lantern = new SceneObject("Lantern");
        var light = lantern.Add<PointLight>();
        SceneObject flame = new("Flame", lantern), ash = new("Ash", lantern) { Active = false };
        var player = lantern.Add<AnimationPlayer>();
        player.Clip = Assets.Load<AnimationClip>("Blinks");
        player.Play();
        // The clip hides its own object at time 0, which turns off the light and the flame. The
        // ash was already inactive and must stay so when the clip shows the object again at 200
        // ms.
        Assert.Equal((false, false, false), (light.EnabledInScene, flame.Active, ash.Active));

        lantern.Active = false;
        RunFrames(30);
        Assert.Equal(0, player.Time); // an object that something else has hidden stands still
        lantern.Active = true;
        RunFrames(30);
        Assert.Equal((true, true, false), (light.EnabledInScene, flame.Active, ash.Active));
    }

    [Fact]
    public void HiddenObjectShowsAnimatedChildOnlyAfterwards()
    {
        Assets.AddSource(new MemorySource
        {
            ["Blinks.clip.json"] = """{ "ms": 1000, "tracks": { "": { "on": [[0, 1], [200, 0], [600, 1]] }, "Flame": { "on": [[0, 0], [400, 1]] } } }""",
        });
        var lantern = new SceneObject("Lantern");
        var flame = new SceneObject("Flame", lantern);
        var player = lantern.Add<AnimationPlayer>();
        player.Clip = Assets.Load<AnimationClip>("Blinks");
        player.Play();
        // At 0.5 s the flame's own track already shows it, but its parent is hidden from 0.2 s to
        // 0.6 s. It may therefore appear only at 0.7 s.
        foreach (var (time, isShown) in new[] { (0.1f, false), (0.3f, false), (0.5f, false), (0.7f, true) })
        {
            player.Seek(time);
            Assert.Equal((time, isShown), (time, flame.Active));
        }
    }

    /// <summary>Clears the clip of an animation player when this component is disabled.</summary>
    private sealed class ClipRemover : Component
    {
        /// <summary>
        /// Must be set before the component is disabled, because OnDisable uses it without a null
        /// check.
        /// </summary>
        public AnimationPlayer? Player;

        protected override void OnDisable() => Player!.Clip = null;
    }
}
