/*
 * Checks how clips, states and attachment points move a small character whose files exist only in
 * memory. The constructor registers those files after the base class has reset the engine; each
 * test then instantiates a prefab, sets a clip or state and compares joint heights with values
 * worked out from the JSON below. Most poses come from seeking or from asking the model directly,
 * so only the tests about end events and states advance frames.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Animation;

/// <summary>Tests the animation of a character in headless mode: its states and clips, their end events, and the positions of its joints.</summary>
public sealed class CharacterAnimationTests : EngineTest
{
    /// <summary>
    /// The heights in the tests follow from these offsets. The hip is at 1, the arm joint at 1.4,
    /// and the weapon point hangs 0.5 below it at 0.9. The foot joint is at 0, and its ball has its
    /// centre at 0.05 and a half height of 0.05, so it just touches the ground.
    /// </summary>
    private const string CharacterJson = """
        {
          "height": 1.8, "states": "Animation/Unit",
          "joints": [
            { "name": "hip", "at": [0, 1, 0] },
            { "name": "armR", "parent": "hip", "at": [0, 0.4, 0.2] },
            { "name": "legR", "parent": "hip", "at": [0, 0, 0.1] },
            { "name": "footR", "parent": "legR", "at": [0, -1, 0] }
          ],
          "shapes": [ { "joint": "armR", "kind": "ball", "color": "skin", "size": [0.1, 0.3, 0.1] },
            { "joint": "footR", "kind": "ball", "color": "ink", "at": [0, 0.05, 0], "size": [0.1, 0.05, 0.1] } ],
          "binds": { "Bind_RWeapon": { "joint": "armR", "at": [0, -0.5, 0] } }
        }
        """;

    /// <summary>
    /// A key can name a limb without its side: "leg" in "crouch" moves the joint "legR", as
    /// LowestBodyPartTouchesFloor expects. "raise" runs once, while "swing" and "crouch" loop.
    /// </summary>
    private const string ClipsJson = """
        {
          "raise": { "length": 0.5, "keys": [ { "at": 0, "arm": [0] }, { "at": 0.5, "armR": [90] } ] },
          "swing": { "length": 1, "loop": true, "keys": [ { "at": 0, "armR": [0] }, { "at": 0.5, "armR": [90] } ] },
          "crouch": { "length": 1, "loop": true, "keys": [ { "at": 0, "leg": [90] } ] }
        }
        """;

    private readonly MemorySource _files = new();

    public CharacterAnimationTests()
    {
        // The source is registered while it is still empty. Files are looked up when an asset is
        // loaded, so tests can add more of them later.
        Assets.AddSource(_files);
        _files["Unit.figure.json"] = CharacterJson;
        _files["Animation/Unit.states.json"] = """{ "states": ["action_idle", "action_common"], "numbers": { "SingSpeed": 1 } }""";
        // The clips in this file load by the file name followed by the clip name, for example
        // "Animation/unit/raise".
        _files["Animation/unit.clips.json"] = ClipsJson;
    }

    [Fact]
    public void EyesAreOpenInFirstPose()
    {
        // The eye is the second joint, so its matrix has index 1. M22 holds its vertical scale,
        // which is 1 while the eye is open.
        _files["Face.figure.json"] = """{ "joints": [ { "name": "head" }, { "name": "eye", "parent": "head", "blinks": true } ] }""";
        for (int i = 0; i < 40; i++) // the time of the first blink depends on the id of the object
            Assert.Equal(1, Assets.Load<Prefab>("Face")!.Instantiate().Get<ModelInstance>()!.UpdateJointMatrices()[1].M22, 0.01f);
    }

    [Fact]
    public void FinishedClipRaisesEndReachedOnce()
    {
        SceneObject unit = Assets.Load<Prefab>("Unit")!.Instantiate();
        var player = unit.Add<AnimationPlayer>();
        int ended = 0;
        player.EndReached.Add(() => ended++);
        player.Clip = Assets.Load<AnimationClip>("Animation/unit/raise");
        player.Play();

        // The clip lasts 0.5 s, which is 30 frames. After 29 frames it must still play, and 10
        // frames later it must have ended once, with no clip name left.
        RunFrames(29);
        Assert.Equal((0, "raise"), (ended, player.PlayingClipName));
        RunFrames(10);
        Assert.Equal((1, ""), (ended, player.PlayingClipName));
    }

    [Fact]
    public void AnimationStateUsesOverrideClip()
    {
        SceneObject unit = Assets.Load<Prefab>("Unit")!.Instantiate();
        var animator = unit.Get<Animator>()!;
        Assert.Equal("action_idle", animator.State);
        Assert.Equal((1000, "action_idle"), (animator.States!["action_idle"]!.LengthMs, animator.States["action_idle"]!.Name));

        AnimationStateSetOverride over = animator.States.CreateOverride();
        animator.States = over;
        var pairs = new List<AnimationClipOverride>();
        over.GetOverrides(pairs);
        // Changing an element of the list does not affect the animator until Apply is called.
        // Index 1 belongs to "action_common", so only that state gets the 500 ms of "raise", and
        // "action_idle" keeps its 1000 ms.
        pairs[1] = pairs[1] with { Override = Assets.Load<AnimationClip>("Animation/unit/raise") };
        over.Apply(pairs);
        animator["SingSpeed"] = 2;
        animator.CrossFade("action_common", 0);
        MainLoop.RunFrame(0.1);

        Assert.Equal(500, over["action_common"]!.LengthMs);
        Assert.Equal(1000, over["action_idle"]!.LengthMs);
        Assert.Equal(0.2f, animator.StateTime, 0.001f);
    }

    [Theory]
    [InlineData(90, 1)]
    [InlineData(270, -1)]
    public void AttachmentPointsFollowTheirJoints(float yaw, int side)
    {
        SceneObject unit = Assets.Load<Prefab>("Unit")!.Instantiate();
        (unit.Position, unit.EulerAngles) = (new Vec3(5, 0, 2), new Vec3(0, yaw, 0));
        var player = unit.Add<AnimationPlayer>();
        player.Clip = Assets.Load<AnimationClip>("Animation/unit/raise");
        SceneObject hand = unit.Get<ModelInstance>()!.GetAttachmentPoint("Bind_RWeapon")!;
        // Read before Seek, because the position of the point follows the arm.
        Vec3 hanging = hand.WorldPosition;
        player.Seek(0.5f);
        Vec3 raised = unit.Get<ModelInstance>()!.GetAttachmentPoint("Bind_RWeapon")!.WorldPosition;

        Assert.Equal(0.9f, hanging.Y, 0.001f);
        Assert.Equal(1.4f, raised.Y, 0.001f);
        // The raised hand is 0.2 + 0.5 = 0.7 ahead of the unit, so X is 5.7 at a yaw of 90 and 4.3
        // at 270. A hanging arm is already 0.2 ahead, hence the limit: an arm that did not turn,
        // or turned backwards, fails.
        Assert.True((raised.X - 5) * side > 0.2f, "the raised hand must point in the direction that the unit faces");
    }

    [Fact]
    public void RootTrackMovesObjectWithModelOnce()
    {
        // The track with the empty name moves the object itself. If the model applied the same
        // move again, the weapon point would rise by 4 instead of 2.
        _files["Rise.clip.json"] = """{ "ms": 500, "tracks": { "": { "move": [[0, 0, 0, 0], [500, 0, 2, 0]] } } }""";
        SceneObject unit = Assets.Load<Prefab>("Unit")!.Instantiate();
        float before = unit.Get<ModelInstance>()!.GetAttachmentPoint("Bind_RWeapon")!.WorldPosition.Y;
        var player = unit.Add<AnimationPlayer>();
        player.Clip = Assets.Load<AnimationClip>("Rise");
        player.Seek(0.5f);
        Assert.Equal(before + 2, unit.Get<ModelInstance>()!.GetAttachmentPoint("Bind_RWeapon")!.WorldPosition.Y, 0.001f);
    }

    [Fact]
    public void LoopingClipBlendsBackToFirstKey()
    {
        SceneObject unit = Assets.Load<Prefab>("Unit")!.Instantiate();
        var player = unit.Add<AnimationPlayer>();
        player.Clip = Assets.Load<AnimationClip>("Animation/unit/swing");
        // The last key is at 0.5, so the second half of the clip blends back to the key at 0. At
        // 0.25 and 0.75 the arm is at 45 degrees and the hand at 1.4 - 0.5 * cos 45° = 1.05.
        Assert.Equal([0.9f, 1.05f, 1.4f, 1.05f, 0.9f], ((float[])[0, 0.25f, 0.5f, 0.75f, 1]).Select(GetHandHeight), (a, b) => MathF.Abs(a - b) < 0.01f);

        float GetHandHeight(float time)
        {
            player.Seek(time);
            return unit.Get<ModelInstance>()!.GetAttachmentPoint("Bind_RWeapon")!.WorldPosition.Y;
        }
    }

    [Theory]
    [InlineData(2, 1)]
    [InlineData(0.5f, 0.04f)]
    public void WeaponTipStaysAboveFloor(float hand, float tip)
    {
        _files["Pike.figure.json"] = """{ "joints": [ { "name": "grip" } ], "binds": { "tip": { "joint": "grip", "at": [0, -1, 0] } } }""";
        _files["Yard.scene.json"] = """{ "floor": { "area": [-9, 9, -3, 3], "paint": { "kind": "stones" } } }""";
        Assets.Load<Prefab>("Yard")!.Instantiate();
        SceneObject pike = Assets.Load<Prefab>("Pike")!.Instantiate();
        (pike.Position, pike.EulerAngles) = (new Vec3(0, hand, 0), new Vec3(10, 0, 0));
        // The tip is 1 below the grip and tilted by 10 degrees, which makes it cos 10° = 0.985
        // lower. A grip at 2 gives 1.015 and needs no correction. A grip at 0.5 would give -0.485,
        // so the pike must be lifted until its tip is just above the floor.
        Assert.Equal(tip, pike.Get<ModelInstance>()!.GetAttachmentPoint("tip")!.WorldPosition.Y, 0.02f);
    }

    [Fact]
    public void LowestBodyPartTouchesFloor()
    {
        SceneObject unit = Assets.Load<Prefab>("Unit")!.Instantiate();
        unit.Position = new Vec3(0, 3, 0);
        var view = unit.Get<ModelInstance>()!;
        // The unit stands at a height of 3 and its hip is 1 higher. M42 is the vertical
        // translation of the first joint, the hip.
        Assert.Equal(4, view.UpdateJointMatrices()[0].M42, 0.001f);

        // This clip raises the leg, so the lowest point of the character is only 0.1 below the hip. The hip must therefore be 0.1 above the floor.
        unit.Add<AnimationPlayer>().Clip = Assets.Load<AnimationClip>("Animation/unit/crouch");
        // The clip was only assigned, without Play or Seek, yet its first pose must count. The 0.1
        // comes from the foot: with the leg turned by 90 degrees, the depth of its ball, 0.1,
        // points downwards.
        Assert.Equal(3.1f, view.UpdateJointMatrices()[0].M42, 0.001f);
    }
}
