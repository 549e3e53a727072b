/*
 * Tests the visual elements on a skill's timeline: avatar scaling, effects, attack warnings,
 * screen shake and screen effects. Skills are built from JSON, cast through a slot of a
 * SkillSlotTestBattle, and observed after a chosen number of steps or at a chosen frame.
 * StartBattleWithFakeView starts the battle and then installs a FakeBattleView, which keeps
 * unreleased objects in ActiveEffects and writes flips and camera requests to Calls. The
 * assertions compare these with what should be visible at that moment, and often again after the
 * skill has ended, been interrupted or lost its caster.
 */
using static Frameward.Game.Tests.Battle.Slots.SkillSlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class DisplayTimelineElementTests
{
    /// <summary>
    /// Shared by the helpers and the assertions of one case; xUnit creates the class anew for each,
    /// so no calls carry over.
    /// </summary>
    private readonly FakeBattleView _fakeView = new();

    [Fact]
    public void ScaleIsRestoredAfterOverlappingChanges()
    {
        // Two layer 1 scales overlap from frame 3 to 5, and both must be over by frame 10.
        // Restoring the size seen at the start of the second one would leave the hero scaled,
        // since the first is still active then. The layer 2 element runs until frame 15, so the
        // original size at frame 10 also proves that it has no influence.
        var battle = new SkillSlotTestBattle().AddSkill(A, "", """
            { "type": "AvatarScale", "endFrame": 15, "scales": [3], "layer": 2 },
            { "type": "AvatarScale", "startFrame": 1, "endFrame": 5, "scales": [2], "isResetWhenEnd": true, "layer": 1 },
            { "type": "AvatarScale", "startFrame": 3, "endFrame": 9, "scales": [1.5], "isResetWhenEnd": true, "layer": 1 }
            """).Start([A]);
        int originalScale = battle.Hero.GetScale().x;
        battle.TapSlot();
        battle.StepToFrame(4);
        Assert.NotEqual(originalScale, battle.Hero.GetScale().x);
        battle.StepToFrame(10);
        Assert.Equal(originalScale, battle.Hero.GetScale().x);
    }

    [Fact]
    public void HeadlessBattleAppliesAvatarScaleElements()
    {
        // No fake view is installed here. The elements with path None and the TargetMatter effect
        // are present only to show that they log no error.
        var battle = new SkillSlotTestBattle().AddSkill(A, "", """
            { "type": "AvatarScale", "startFrame": 1, "endFrame": 5, "scales": [1.5, 0, 2] },
            { "type": "Effect", "path": "None" }, { "type": "Warn", "path": "None" }, { "type": "ScreenEffect", "screenEffectType": "TargetMatter" }
            """).Start([A]);
        int originalScale = battle.Hero.GetScale().x;
        battle.TapSlot();

        // Select is deferred, so the battle advances as Assert.Equal enumerates the results;
        // enumerating twice would step it again. Multiplying before the integer division keeps one
        // decimal: 1.5 times the original size becomes 15. A scale of 0 means no change, hence 15
        // at both frame 1 and frame 2.
        var scales = Enumerable.Range(0, 6).Select(frame =>
        {
            battle.StepToFrame(frame);
            return battle.Hero.GetScale().x * 10 / originalScale;
        });

        Assert.Equal([10, 15, 15, 20, 20, 10], scales);
        Assert.Empty(battle.Arena.Errors);
    }

    [Theory]
    [InlineData(""" "attachType": "Global" """, -1, -3, true)]
    [InlineData(""" "attachType": "Global", "isAttachLookAt": false, "isFixDir": true """, 1, 3, false)]
    [InlineData(""" "attachType": "GameObj" """, -1, 3, true)]
    [InlineData(""" "attachType": "GameObj", "isAttachLock": false """, -1, 3, true)]
    public void FixedDirectionPreventsEffectMirroring(string fields, float x, float z, bool isFlipped)
    {
        var battle = StartBattleWithFakeView($$"""{ "type": "Effect", "path": "Glow", "endFrame": 9, "position": [1, 2, 3], {{fields}} }""");
        // The facing is set before the cast. A Global effect then has x and z negated, a GameObj
        // effect only x, and the fixed one keeps (1, 3) without a flip.
        battle.FaceLeft();

        battle.TapSlot();
        battle.Arena.RunSteps();

        var effect = Assert.Single(_fakeView.ActiveEffects);
        // Measured from the avatar's root transform, so the result does not depend on where the
        // hero stands.
        var offset = effect.WorldPosition - battle.Hero.Avatar.m_RootTransform!.WorldPosition;
        Assert.InRange(Vec3.Distance(new Vec3(x, 2, z), offset), 0, 0.001f);
        Assert.Equal(isFlipped, _fakeView.Calls.Contains("flip"));
    }

    [Theory]
    [InlineData(""" "isReleaseWhenBreaked": true """, 0)]
    [InlineData(""" "attachType": "UIGlobal" """, 0)]
    [InlineData("", 1)]
    public void EffectCanOutliveInterruptedSkill(string fields, int remainingEffects)
    {
        // Without extra fields the element ends in a trailing comma, which the JSON reader must
        // tolerate.
        var battle = StartBattleWithFakeView($$"""{ "type": "Effect", "path": "Glow", "endFrame": 15, {{fields}} }""");
        battle.TapSlot();
        battle.StepToFrame(3);
        Assert.Single(_fakeView.ActiveEffects);

        // UIGlobal goes away with the interrupted skill even without isReleaseWhenBreaked; a plain
        // effect stays until its endFrame of 15, which the last 10 steps pass.
        battle.Hero.SkillController.ForceBreak();
        battle.Arena.RunSteps(5);
        Assert.Equal(remainingEffects, _fakeView.ActiveEffects.Count);

        battle.Arena.RunSteps(10);
        Assert.Empty(_fakeView.ActiveEffects);
    }

    [Theory]
    [InlineData("Warn/Club", """, "isReleaseWhenBreaked": true """, 4)]
    [InlineData("Warn/Club", """, "isReleaseWhenBreaked": true, "isLeaveLock": true, "leaveLockFrame": 2 """, 1)]
    [InlineData("Warn/Club", "", 1)] // the attack no longer depends on the caster
    [InlineData("Slam", """, "isReleaseWhenBreaked": true """, 1)]
    public void OnlyInterruptibleAttackWarningsFollowCaster(string effect, string fields, float x)
    {
        // Whether an effect follows is decided partly by its content: Slam stays behind with the
        // same fields that make Warn/Club follow. Bare objects could not show this difference.
        _fakeView.UseSampleEffects = true;
        var battle = StartBattleWithFakeView($$"""{ "type": "Effect", "path": "{{effect}}", "endFrame": 15, "position": [1, 0, 0]{{fields}} }""");
        battle.TapSlot();
        battle.StepToFrame(3);
        var before = battle.Hero.Avatar.m_RootTransform!.WorldPosition;
        // The offset of 1 plus the push of 3 gives 4 for a warning that follows; the others remain
        // at 1. The position is compared with the one saved before the push, and only a single
        // short main loop frame runs in between.
        battle.Hero.SetPosition(battle.Hero.GetPosition() + new FVector3(3f, 0, 0), true);
        MainLoop.RunFrame(0.001);
        Assert.Equal(x, _fakeView.ActiveEffects[0].WorldPosition.X - before.X, 0.01f);
    }

    [Fact]
    public void AttackWarningGrowsInFacingDirection()
    {
        var battle = StartBattleWithFakeView(
            """{ "type": "Warn", "path": "Area", "endFrame": 15, "duration": 100, "bornScale": [0, 1, 1], "targetScale": [100, 1, 1] }""");
        battle.FaceLeft();
        battle.TapSlot();

        // At about 33 per frame the width is 33, 66, 99 and then held at 100, with the minus sign
        // from facing left. Enumeration drives the steps, so the widths must be asserted before
        // the skill is interrupted.
        var widths = Enumerable.Range(0, 5).Select(frame =>
        {
            battle.StepToFrame(frame);
            return MathF.Round(_fakeView.ActiveEffects[0].Scale.X);
        });

        Assert.Equal([-33, -66, -99, -100, -100], widths);
        battle.Hero.SkillController.ForceBreak();
        // No step runs after the interruption, so the warning has to be released within ForceBreak
        // itself.
        Assert.Empty(_fakeView.ActiveEffects);
    }

    [Theory]
    [InlineData(0, 1, "black True")]
    [InlineData(1, 0, "black True,black True")]
    public void FullScreenEffectOfLocalHeroHasPriority(int firstSeat, int secondSeat, string expectedCalls)
    {
        var battle = StartBattleWithFakeView("""
            { "type": "Effect", "path": "Painting", "attachType": "UIGlobal", "endFrame": 18 },
            { "type": "ScreenEffect", "screenEffectType": "BlackScene", "isSetBgSp": true, "isNotMainActorEffective": true, "endFrame": 18 }
            """, heroes: 2);

        // Seat 0 is the local hero. When he casts second, he replaces the running effect and a
        // second black True is logged; when he casts first, the remote cast changes nothing on the
        // screen.
        battle.PressSlot(seat: firstSeat);
        battle.Arena.RunSteps(3);
        battle.PressSlot(seat: secondSeat);
        battle.Arena.RunSteps(3);

        Assert.Single(_fakeView.ActiveEffects);
        Assert.Same(battle.Hero, Assert.Single(battle.Arena.Scene.FreeingPaintingEffect).GetActor());
        Assert.Equal(expectedCalls, string.Join(',', _fakeView.Calls));
        // 30 steps outlast both casts with their endFrame of 18, after which each black True must
        // be matched by a black False.
        battle.Arena.RunSteps(30);
        Assert.Empty(_fakeView.ActiveEffects);
        Assert.Equal(_fakeView.Calls.Count(call => call == "black True"), _fakeView.Calls.Count(call => call == "black False"));
    }

    [Fact]
    public void EveryCastShowsAndReleasesFullScreenEffect()
    {
        const string fullScreenEffectJson = """{ "type": "Effect", "path": "Painting", "attachType": "UIGlobal", "endFrame": 18 }""";
        var battle = new SkillSlotTestBattle().AddSkill(A, "", fullScreenEffectJson).AddSkill(B, """ "isSkillWake2": true """, fullScreenEffectJson)
            .Start([A], [B]);
        // Two skills are needed, so the battle is built here and the view installed by hand rather
        // than through StartBattleWithFakeView.
        InstallFakeView();
        foreach (int slot in (ReadOnlySpan<int>)[1, 1, 2, 2, 1])
        {
            battle.TapSlot(slot);
            battle.Arena.RunSteps(3);
            // Fails both when this cast shows nothing and when the previous one was not released
            // during the 60 steps.
            Assert.Single(_fakeView.ActiveEffects);
            battle.Arena.RunSteps(60);
        }
    }

    [Fact]
    public void RemovedHeroReleasesFullScreenEffect()
    {
        var battle = StartBattleWithFakeView("""{ "type": "Effect", "path": "Painting", "attachType": "UIGlobal", "endFrame": 18 }""", heroes: 3);
        battle.PressSlot(seat: 1);
        battle.Arena.RunSteps(3);
        Assert.Single(_fakeView.ActiveEffects);
        // The hero is removed three steps into the effect, far from its end at frame 18. The
        // effect must go within two steps, and the screen must be free for the hero at seat 2.
        battle.Arena.Scene.GetAllHeros()[1].ReadyRemove();
        battle.Arena.RunSteps(2);
        Assert.Empty(_fakeView.ActiveEffects);

        battle.PressSlot(seat: 2);
        battle.Arena.RunSteps(3);
        Assert.Single(_fakeView.ActiveEffects);
    }

    [Theory]
    [InlineData(0, 0, false, "shake,borrow,move 1,move 2,still,return")]
    [InlineData(1, 0, false, "")]
    [InlineData(1, 1000, false, "shake,still")]
    [InlineData(1, 0, true, "borrow,move 1,move 2,return")]
    public void RemoteHeroAffectsCameraOnlyWhenAllowed(int seat, int priority, bool isForAll, string calls)
    {
        var battle = StartBattleWithFakeView($$"""
            { "type": "ScreenShake", "endFrame": 4, "priority": {{priority}} },
            { "type": "ScreenEffect", "screenEffectType": "Fixoffset", "isNotMainActorEffective": {{(isForAll ? "true" : "false")}},
              "endFrame": 4, "offset": [[1, 0, 0], [2, 0, 0]] }
            """, heroes: 2);
        // Must be set before the cast. A remote shake with priority 0 stays below this limit and
        // is dropped, while one with 1000 reaches it; the local hero's shake is shown at 0 as
        // well.
        DataManager.GetContainer<BattleGlobalsConfig>().Global.screenShockSynMinLv = 1000;

        battle.PressSlot(seat: seat);
        battle.Arena.RunSteps(10);

        // The order matters: the camera is borrowed before the first move and returned after the
        // last, and each offset in the list is applied once.
        Assert.Equal(calls, string.Join(',', _fakeView.Calls));
    }

    [Fact]
    public void RemovingCasterReleasesAllVisualEffects()
    {
        var battle = StartBattleWithFakeView("""
            { "type": "Effect", "path": "Glow", "endFrame": 18 }, { "type": "Warn", "path": "Area", "endFrame": 18 },
            { "type": "ScreenShake", "endFrame": 18, "priority": 1000 },
            { "type": "ScreenEffect", "screenEffectType": "BlackScene", "isNotMainActorEffective": true, "endFrame": 18 }
            """);
        var caster = battle.Arena.CreateMonster(1001, 8);
        battle.Arena.RunStepsUntil(() => caster.GetCurActionStateId() == ACTION_STATE.Idle);
        // The monster casts the skill, not the local hero, so the blackout appears only because
        // isNotMainActorEffective is set.
        caster.FreeSingleSkillBySkillId(A + 1);
        battle.Arena.RunSteps(3);
        Assert.Equal(2, _fakeView.ActiveEffects.Count);

        caster.Remove();
        battle.Arena.RunSteps(2);

        Assert.Empty(_fakeView.ActiveEffects);
        // The order of the log shows that shake and blackout were both started before the removal
        // and both ended by it.
        Assert.Equal(["shake", "black True", "still", "black False"], _fakeView.Calls.Where(call => call != "flip"));
    }

    private SkillSlotTestBattle StartBattleWithFakeView(string elements, int heroes = 1)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "isSkillWake2": true """, elements).Start(heroes, [A]);
        InstallFakeView();
        return battle;
    }

    /// <summary>
    /// Replaces the view of a battle that is already running, so calls made during Start are not
    /// recorded.
    /// </summary>
    private void InstallFakeView()
    {
        var emptyView = new NoBattleView();
        BattleView.Install(emptyView, _fakeView, _fakeView, emptyView, emptyView);
    }

    private sealed class FakeBattleView : IEffectManager, IBattleCameraControl
    {
        public List<SceneObject> ActiveEffects { get; } = [];
        public List<string> Calls { get; } = [];

        /// <summary>Whether to spawn real effects from the sample content instead of empty objects.</summary>
        public bool UseSampleEffects { get; set; }

        /// <summary>
        /// Passes on to the other overload, so that effects spawned with or without an entity id
        /// land in the same list.
        /// </summary>
        public SceneObject SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => SpawnEffect(name, controlLife, 0);

        public SceneObject SpawnEffect(string name, bool controlLife, int effQualityLevel)
        {
            // An empty object is enough for checks of position, scale and count; the prefab is
            // loaded only where the effect's own behaviour matters.
            ActiveEffects.Add(UseSampleEffects ? Assets.Load<Prefab>("Effect/" + name)!.Instantiate() : new SceneObject(name));
            return ActiveEffects[^1];
        }

        /// <summary>
        /// Asserting here catches an effect released twice, or never spawned by this view, at the
        /// moment it happens.
        /// </summary>
        public void Release(SceneObject? effect) => Assert.True(ActiveEffects.Remove(effect!));
        public void FlipEffect(SceneObject? effect, bool isChangeScale) => Calls.Add("flip");
        public void AddShakeData(BattleCameraShakeData data) => Calls.Add("shake");
        public void RemoveShakeData(string key) => Calls.Add("still");
        public void AddFreeReference(CameraFollowType type) => Calls.Add("borrow");
        public void MinusFreeReference() => Calls.Add("return");
        public void AddPosition(Vec3 offset) => Calls.Add($"move {offset.X}");
        public void ApplySkillActionBlackScreen(bool isApply, bool isSetBgSp, string? resSp) => Calls.Add($"black {isApply}");
    }
}
