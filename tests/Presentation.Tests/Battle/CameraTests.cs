/*
 * Checks the battle camera through its control interface: black screens, shakes, follow types and
 * framing. Each test builds a PresentationTestBattle, issues requests through Control, lets battle
 * time pass, then reads the resulting camera state. Several tests overlap requests of the same or
 * different kinds, since ending one must not cancel another that is still active.
 */
namespace Frameward.Presentation.Tests.Battle;

public class CameraTests
{
    /// <summary>
    /// Looked up on each use, not stored, so a test gets whatever camera BattleView holds at that
    /// moment; create the battle first.
    /// </summary>
    private static IBattleCameraControl Control => BattleView.Camera;

    [Fact]
    public void SceneReappearsAfterLastBlackScreenEnds()
    {
        var battle = new PresentationTestBattle();
        uint defaultMask = battle.Camera.CullingMask;
        Control.ApplySkillActionBlackScreen(true, false, null);
        Control.ApplySkillActionBlackScreen(true, false, null);
        Control.ApplySkillActionBlackScreen(false, false, null);
        battle.RunFor(100);
        // Two starts need two ends. The first end plus 100 ms must change nothing, and after this
        // one the scene stays hidden for one more step and is back after the second.
        Control.ApplySkillActionBlackScreen(false, false, null);
        battle.Arena.RunSteps();
        Assert.Equal((true, defaultMask & ~Layers.GetMask("Scene")), (battle.Camera.ReplaceBackground, battle.Camera.CullingMask));
        battle.Arena.RunSteps();
        Assert.Equal((false, defaultMask), (battle.Camera.ReplaceBackground, battle.Camera.CullingMask));
    }

    [Fact]
    public void AwakeningSkillEffectsStayVisible()
    {
        const int AwakeningSkillId = 10701;
        const string FinalHitEffectName = "Daybreak";
        var battle = new PresentationTestBattle();
        battle.Arena.Hero.FreeSingleSkillBySkillId(AwakeningSkillId);
        Assert.True(battle.Arena.RunStepsUntil(() => Find() != null, 100));
        while (Find() is { } effect)
        {
            // The shift binds tighter than &, so this tests the single mask bit of the effect's
            // current layer, on each step until the effect is gone.
            Assert.NotEqual(0u, battle.Camera.CullingMask & 1u << effect.SceneObject.Layer);
            battle.Arena.RunSteps();
        }
        // Outside the skill, an effect of the same name must spawn on the Default layer, so a
        // layer used during the skill may not stick to later spawns.
        Assert.Equal(Layers.GetOrAddIndex("Default"), BattleView.Effects.SpawnEffect(FinalHitEffectName, true, 0)!.Layer);

        static EffectInstance? Find() => RenderRegistry.Effects.FirstOrDefault(effect => effect.SceneObject.Name == FinalHitEffectName);
    }

    [Fact]
    public void HigherPriorityCameraShakeWins()
    {
        // Each clip has a single key at time 0, so it holds a constant Y offset of 1 or -1 for its
        // whole length, which makes the active clip readable from the position.
        var files = new MemorySource
        {
            ["Animation/Camera/Up.clip.json"] = """{ "ms": 200, "tracks": { "": { "move": [[0, 0, 1, 0]] } } }""",
            ["Animation/Camera/Down.clip.json"] = """{ "ms": 600, "tracks": { "": { "move": [[0, 0, -1, 0]] } } }""",
        };
        var battle = new PresentationTestBattle(files);
        float restPosition = battle.Camera.SceneObject.Position.Y;
        foreach (var (clip, priority) in new[] { ("Up", 5), ("Down", 3) })
            Control.AddShakeData(new BattleCameraShakeData(clip, battle.Arena.Hero, priority, ShakeType.SHAKE_CLIP, 0, default, 0, 0, false, clip));
        // The waits add up to 100, 300 and 600 ms. Up wins first with priority 5, Down shows once
        // Up's 200 ms are over, and at 600 ms both have ended. Down's time therefore runs while it
        // is hidden; if it were paused, it would still show at 600 ms.
        foreach (var (wait, offset) in new[] { (100, 1), (200, -1), (300, 0) })
        {
            battle.RunFor(wait);
            Assert.Equal(restPosition + offset, battle.Camera.SceneObject.Position.Y, 0.001f);
        }
    }

    [Fact]
    public void CameraReturnsToDefaultAfterAllOverridesEnd()
    {
        var battle = new PresentationTestBattle();
        var eye = battle.Camera.SceneObject;
        var restPosition = eye.Position;
        Control.AddFreeReference(CameraFollowType.Free);
        Control.AddFreeReference(CameraFollowType.Free);
        Control.AddPosition(new Vec3(0, 0, 3));
        // One of two references remains, so the type must stay Free and the added offset must
        // hold.
        Control.MinusFreeReference();
        battle.RunFor(100);
        Assert.Equal((CameraFollowType.Free, restPosition + new Vec3(0, 0, 3)), (Control.Type, eye.Position));
        Control.MinusFreeReference();

        // The last free reference is gone, so following can take over. The second of running time
        // lets the camera reach X 20 before the release, and the same wait brings it back near its
        // rest position.
        Control.SetFollowMatter(battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 20), true);
        battle.RunFor(1000);
        Assert.Equal(20, eye.Position.X, 0.01f);
        Control.ReleaseFollowMatter();
        battle.RunFor(1000);
        Assert.Equal(CameraFollowType.Limit, Control.Type);
        Assert.InRange((eye.Position - restPosition).Length, 0, 0.01f);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void FollowTypeIsRestoredAfterOverlappingChanges(bool startWithMove, bool endWithMove)
    {
        var battle = new PresentationTestBattle();
        var monster = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 20);
        Begin(startWithMove);
        Begin(!startWithMove);
        End(endWithMove);
        // The type must come from whichever override is left. With endWithMove true, the free
        // reference ends first and Matter remains, whichever of the two began first.
        Assert.Equal(endWithMove ? CameraFollowType.Matter : CameraFollowType.Free, Control.Type);
        End(!endWithMove);
        Assert.Equal(CameraFollowType.Limit, Control.Type);

        void Begin(bool isMove)
        {
            if (isMove)
                Control.AddFreeReference(CameraFollowType.Free);
            else
                Control.SetFollowMatter(monster, true);
        }

        void End(bool isMove)
        {
            if (isMove)
                Control.MinusFreeReference();
            else
                Control.ReleaseFollowMatter();
        }
    }

    [Fact]
    public void CameraJumpsToFollowedActor()
    {
        var battle = new PresentationTestBattle();
        BattleView.ChangeFollowTarget(battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 20));
        Control.DirectSetToActor();
        // No time passes after the jump, so a gradual approach would fail. The range allows the
        // camera to stop up to 5 short of the actor.
        Assert.InRange(battle.Camera.SceneObject.Position.X, 15, 20);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    public void FollowedActorIsOnScreen(int width, int height)
    {
        var battle = new PresentationTestBattle();
        ((FakeWindow)MainLoop.Window!).Size = (width, height);
        // Runs a step with the new window size before the camera is placed, so that the jump is
        // tested in both landscape and portrait.
        battle.Arena.RunSteps();
        BattleView.ChangeFollowTarget(battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 15));
        Control.DirectSetToActor();
        // Dividing by the width gives a screen fraction, so the same bounds fit both sizes.
        Assert.InRange(battle.Camera.WorldToScreen(new Vec3(15, 1, 0)).X / width, 0.2f, 0.8f);
    }
}
