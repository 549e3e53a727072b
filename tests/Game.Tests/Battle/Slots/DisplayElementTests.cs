/*
 * Checks what the display elements of a skill do to the hero's size, to spawned effects and to the
 * camera. A test describes the elements as JSON, starts a SlotRoom, casts by tap or press, and
 * steps the battle to the frame of interest. Except in the two scale tests, a Watcher is installed
 * as effect manager and camera control once the battle has started. Its Out list holds what is
 * spawned and not yet released, and Calls logs the other requests in order, so the tests can check
 * both what is on screen and whether it is given back.
 */
using static Frameward.Game.Tests.Battle.Slots.SlotRoom;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class DisplayElementTests
{
    /// <summary>
    /// xUnit builds a new instance of the class for each case, so both lists start empty.
    /// </summary>
    private readonly Watcher _view = new();

    [Fact]
    public void ScalesThatOverlapGiveTheSizeBackAlsoBesideOneThatDoesNotPlay()
    {
        // The second layer 1 scale starts at frame 3, while the first is still in force. If it
        // gave back the size it had found, the hero would stay enlarged after frame 9. Frame 10
        // also lies inside the window of the layer 2 element, so the natural size there shows that
        // its scale of 3 is not in effect.
        var room = new SlotRoom().Skill(A, "", """
            { "type": "AvatarScale", "endFrame": 15, "scales": [3], "layer": 2 },
            { "type": "AvatarScale", "startFrame": 1, "endFrame": 5, "scales": [2], "isResetWhenEnd": true, "layer": 1 },
            { "type": "AvatarScale", "startFrame": 3, "endFrame": 9, "scales": [1.5], "isResetWhenEnd": true, "layer": 1 }
            """).Start([A]);
        int natural = room.Hero.GetScale().x;
        room.Tap();
        room.StepToFrame(4);
        Assert.NotEqual(natural, room.Hero.GetScale().x);
        room.StepToFrame(10);
        Assert.Equal(natural, room.Hero.GetScale().x);
    }

    [Fact]
    public void WithoutAWindowTheScaleChangesAndNothingIsMissed()
    {
        var room = new SlotRoom().Skill(A, "", """
            { "type": "AvatarScale", "startFrame": 1, "endFrame": 5, "scales": [1.5, 0, 2] },
            { "type": "Effect", "path": "None" }, { "type": "Warn", "path": "None" }, { "type": "ScreenEffect", "screenEffectType": "TargetMatter" }
            """).Start([A]);
        int natural = room.Hero.GetScale().x;
        room.Tap();

        // The query is lazy: the battle steps only while Assert.Equal walks it, so it must be
        // walked once and before the errors are checked. Sizes are in tenths of the natural one.
        // The 0 in the scales keeps the 1.5 before it, which gives 15, 15, then 20, 20 and the
        // natural 10 at frame 5.
        var scales = Enumerable.Range(0, 6).Select(frame =>
        {
            room.StepToFrame(frame);
            return room.Hero.GetScale().x * 10 / natural;
        });

        Assert.Equal([10, 15, 15, 20, 20, 10], scales);
        Assert.Empty(room.Arena.Errors);
    }

    [Theory]
    [InlineData(""" "attachType": "Global" """, -1, -3, true)]
    [InlineData(""" "attachType": "Global", "isAttachLookAt": false, "isFixDir": true """, 1, 3, false)]
    [InlineData(""" "attachType": "GameObj" """, -1, 3, true)]
    [InlineData(""" "attachType": "GameObj", "isAttachLock": false """, -1, 3, true)]
    public void AnEffectTurnsWithACasterThatLooksLeft(string fields, float x, float z, bool isFlipped)
    {
        // For a caster that looks left, Global turns the offset (1, 2, 3) half around to (-1, 2,
        // -3), while GameObj mirrors x alone. With isFixDir set and isAttachLookAt off, the offset
        // stays as written and no flip is requested.
        var room = Show($$"""{ "type": "Effect", "path": "Glow", "endFrame": 9, "position": [1, 2, 3], {{fields}} }""");
        room.FaceLeft();

        room.Tap();
        room.Arena.Steps();

        var effect = Assert.Single(_view.Out);
        var offset = effect.WorldPosition - room.Hero.Avatar.m_RootTransform!.WorldPosition;
        Assert.InRange(Vec3.Distance(new Vec3(x, 2, z), offset), 0, 0.001f);
        Assert.Equal(isFlipped, _view.Calls.Contains("flip"));
    }

    [Theory]
    [InlineData(""" "isReleaseWhenBreaked": true """, 0)]
    [InlineData(""" "attachType": "UIGlobal" """, 0)]
    [InlineData("", 1)]
    public void AnEffectOutlivesABreakUntilItsTimeIsUpUnlessItIsTiedToIt(string fields, int left)
    {
        var room = Show($$"""{ "type": "Effect", "path": "Glow", "endFrame": 15, {{fields}} }""");
        room.Tap();
        room.StepToFrame(3);
        Assert.Single(_view.Out);

        // The break comes at frame 3, long before endFrame 15, so an effect missing after 5 more
        // steps was ended by the break and not by its own time. The 10 steps after that carry the
        // survivor past its end.
        room.Hero.SkillController.ForceBreak();
        room.Arena.Steps(5);
        Assert.Equal(left, _view.Out.Count);

        room.Arena.Steps(10);
        Assert.Empty(_view.Out);
    }

    [Theory]
    [InlineData("Warn/Club", """, "isReleaseWhenBreaked": true """, 4)]
    [InlineData("Warn/Club", """, "isReleaseWhenBreaked": true, "isLeaveLock": true, "leaveLockFrame": 2 """, 1)]
    [InlineData("Warn/Club", "", 1)] // of something that has left its caster
    [InlineData("Slam", """, "isReleaseWhenBreaked": true """, 1)]
    public void AWarningGoesAlongWithACasterThatIsPushed(string effect, string fields, float x)
    {
        // Following depends on the effect itself, as Club and Slam differ with equal fields, so
        // the sample's prefabs are needed here.
        _view.IsReal = true;
        var room = Show($$"""{ "type": "Effect", "path": "{{effect}}", "endFrame": 15, "position": [1, 0, 0]{{fields}} }""");
        room.Tap();
        room.StepToFrame(3);
        var before = room.Hero.Avatar.m_RootTransform!.WorldPosition;
        // The effect sits 1 to the right of the caster, who is moved by 3: it ends at 1 + 3 = 4
        // from the old position if it follows, and at 1 if it stays. With leaveLockFrame 2 the tie
        // is already gone at frame 3.
        room.Hero.SetPosition(room.Hero.GetPosition() + new FVector3(3f, 0, 0), true);
        MainLoop.RunFrame(0.001);
        Assert.Equal(x, _view.Out[0].WorldPosition.X - before.X, 0.01f);
    }

    [Fact]
    public void AWarningGrowsMirroredAndGoesWithItsElement()
    {
        var room = Show("""{ "type": "Warn", "path": "Area", "endFrame": 15, "duration": 100, "bornScale": [0, 1, 1], "targetScale": [100, 1, 1] }""");
        room.FaceLeft();
        room.Tap();

        // The width grows to 100 over a duration of 100 in steps of about 33, the first of them
        // already made at frame 0, and then stays at the target. It is negative because the caster
        // looks left. The steps run while Assert.Equal walks the query, so the break below comes
        // after frame 4.
        var widths = Enumerable.Range(0, 5).Select(frame =>
        {
            room.StepToFrame(frame);
            return MathF.Round(_view.Out[0].Scale.X);
        });

        Assert.Equal([-33, -66, -99, -100, -100], widths);
        room.Hero.SkillController.ForceBreak();
        Assert.Empty(_view.Out);
    }

    [Theory]
    [InlineData(0, 1, "black True")]
    [InlineData(1, 0, "black True,black True")]
    public void TheAwakeningOfTheOwnHeroKeepsTheScreenOrTakesIt(int firstSeat, int secondSeat, string blackouts)
    {
        var room = Show("""
            { "type": "Effect", "path": "Painting", "attachType": "UIGlobal", "endFrame": 18 },
            { "type": "ScreenEffect", "screenEffectType": "BlackScene", "isSetBgSp": true, "isNotMainActorEffective": true, "endFrame": 18 }
            """, heroes: 2);

        room.Press(seat: firstSeat);
        room.Arena.Steps(3);
        room.Press(seat: secondSeat);
        room.Arena.Steps(3);

        // Whoever casts first, one painting remains and it belongs to the own hero at seat 0. If
        // he is first, the other's blackout is never requested; if he is second, he takes over and
        // a second one is logged.
        Assert.Single(_view.Out);
        Assert.Same(room.Hero, Assert.Single(room.Arena.Scene.FreeingPaintingEffect).GetActor());
        Assert.Equal(blackouts, string.Join(',', _view.Calls));
        room.Arena.Steps(30);
        Assert.Empty(_view.Out);
        // A takeover must not lose the first caster's release, so every blackout needs its
        // counterpart by the end.
        Assert.Equal(_view.Calls.Count(call => call == "black True"), _view.Calls.Count(call => call == "black False"));
    }

    [Fact]
    public void APaintingIsShownAtEveryCastAndGivesTheScreenBack()
    {
        const string Painting = """{ "type": "Effect", "path": "Painting", "attachType": "UIGlobal", "endFrame": 18 }""";
        var room = new SlotRoom().Skill(A, "", Painting).Skill(B, """ "isSkillWake2": true """, Painting).Start([A], [B]);
        Watch();
        // The order covers a repeated cast and a change between the skills, of which only the
        // second is marked isSkillWake2. The 60 steps let a painting end; one left over would make
        // Assert.Single fail in the next round.
        foreach (int slot in (ReadOnlySpan<int>)[1, 1, 2, 2, 1])
        {
            room.Tap(slot);
            room.Arena.Steps(3);
            Assert.Single(_view.Out);
            room.Arena.Steps(60);
        }
    }

    [Fact]
    public void APlayerWhoLeavesInMidAwakeningLeavesTheScreenToOthers()
    {
        var room = Show("""{ "type": "Effect", "path": "Painting", "attachType": "UIGlobal", "endFrame": 18 }""", heroes: 3);
        room.Press(seat: 1);
        room.Arena.Steps(3);
        Assert.Single(_view.Out);
        // The painting would run to frame 18, so its absence two steps later comes from the
        // removal. The cast from seat 2 then shows that the departed hero no longer holds the
        // screen.
        room.Arena.Scene.GetAllHeros()[1].ReadyRemove();
        room.Arena.Steps(2);
        Assert.Empty(_view.Out);

        room.Press(seat: 2);
        room.Arena.Steps(3);
        Assert.Single(_view.Out);
    }

    [Theory]
    [InlineData(0, 0, false, "shake,borrow,move 1,move 2,still,return")]
    [InlineData(1, 0, false, "")]
    [InlineData(1, 1000, false, "shake,still")]
    [InlineData(1, 0, true, "borrow,move 1,move 2,return")]
    public void TheCameraObeysTheOwnHeroAndOnlyWhatIsMeantForAllOfOthers(int seat, int priority, bool isForAll, string calls)
    {
        // The flag is written out by hand because C# formats a bool as True, which is not valid
        // JSON.
        var room = Show($$"""
            { "type": "ScreenShake", "endFrame": 4, "priority": {{priority}} },
            { "type": "ScreenEffect", "screenEffectType": "Fixoffset", "isNotMainActorEffective": {{(isForAll ? "true" : "false")}},
              "endFrame": 4, "offset": [[1, 0, 0], [2, 0, 0]] }
            """, heroes: 2);
        // Another hero's shake gets through at priority 1000 but not at 0, while the own hero's
        // shake needs no such priority.
        DataManager.GetContainer<BattleGlobalsConfig>().Global.screenShockSynMinLv = 1000;

        room.Press(seat: seat);
        room.Arena.Steps(10);

        Assert.Equal(calls, string.Join(',', _view.Calls));
    }

    [Fact]
    public void ACasterThatIsRemovedInMidCastLeavesNothingOnTheScreen()
    {
        var room = Show("""
            { "type": "Effect", "path": "Glow", "endFrame": 18 }, { "type": "Warn", "path": "Area", "endFrame": 18 },
            { "type": "ScreenShake", "endFrame": 18, "priority": 1000 },
            { "type": "ScreenEffect", "screenEffectType": "BlackScene", "isNotMainActorEffective": true, "endFrame": 18 }
            """);
        var caster = room.Arena.Monster(1001, 8);
        // The monster has to reach Idle before it is told to cast.
        room.Arena.StepsUntil(() => caster.GetCurActionStateId() == ACTION_STATE.Idle);
        caster.FreeSingleSkillBySkillId(A + 1);
        room.Arena.Steps(3);
        Assert.Equal(2, _view.Out.Count);

        caster.Remove();
        room.Arena.Steps(2);

        Assert.Empty(_view.Out);
        // Flips are left out since they depend on where the monster looks; the rest must be undone
        // within two steps of the removal, well before frame 18.
        Assert.Equal(["shake", "black True", "still", "black False"], _view.Calls.Where(call => call != "flip"));
    }

    private SlotRoom Show(string elements, int heroes = 1)
    {
        var room = new SlotRoom().Skill(A, """ "isSkillWake2": true """, elements).Start(heroes, [A]);
        Watch();
        return room;
    }

    /// <summary>
    /// Runs after Start, so nothing requested while the battle starts ends up in the lists. One
    /// Watcher takes both the effect and the camera role; NoBattleView fills the others.
    /// </summary>
    private void Watch()
    {
        var nobody = new NoBattleView();
        BattleView.Install(nobody, _view, _view, nobody, nobody);
    }

    private sealed class Watcher : IEffectManager, IBattleCameraControl
    {
        public List<SceneObject> Out { get; } = [];
        public List<string> Calls { get; } = [];

        /// <summary>Shows the sample's effects in place of bare objects.</summary>
        public bool IsReal { get; set; }

        public SceneObject SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => SpawnEffect(name, controlLife, 0);

        public SceneObject SpawnEffect(string name, bool controlLife, int effQualityLevel)
        {
            Out.Add(IsReal ? Assets.Load<Prefab>("Effect/" + name)!.Instantiate() : new SceneObject(name));
            return Out[^1];
        }

        /// <summary>
        /// Remove returns false for an object that is not in the list, so a second release, or one
        /// of null, fails the test on the spot.
        /// </summary>
        public void Release(SceneObject? effect) => Assert.True(Out.Remove(effect!));
        public void FlipEffect(SceneObject? effect, bool isChangeScale) => Calls.Add("flip");
        public void AddShakeData(BattleCameraShakeData data) => Calls.Add("shake");
        public void RemoveShakeData(string key) => Calls.Add("still");
        public void AddFreeReference(CameraFollowType type) => Calls.Add("borrow");
        public void MinusFreeReference() => Calls.Add("return");
        public void AddPosition(Vec3 offset) => Calls.Add($"move {offset.X}");
        public void ApplySkillActionBlackScreen(bool isApply, bool isSetBgSp, string? resSp) => Calls.Add($"black {isApply}");
    }
}
