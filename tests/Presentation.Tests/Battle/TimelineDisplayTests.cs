/*
 * Describes skill timeline elements as JSON, plays them in a battle and checks what the player
 * would see or hear: effects, HUD marks, sounds, models and camera. CreateFixture turns the JSON
 * into a battle with a caster. A test then casts the skill, advances the arena by steps and reads
 * the result. Two tests skip the fixture and send slot commands to Lamplighter heroes instead.
 * Effects and camera are read from the static RenderRegistry and BattleView, so the battle has to
 * be created before they are queried.
 */
namespace Frameward.Presentation.Tests.Battle;

public class TimelineDisplayTests
{
    /// <summary>
    /// Joins the audio element to its row in the Audios table; both are written with this id.
    /// </summary>
    private const int SoundId = 9001;

    [Theory]
    [InlineData(25)]
    [InlineData(5)] // the element has already ended, but its effect is still visible
    public void EffectContinuesAfterCastIsCancelledDuringHitStop(int endFrame)
    {
        // With two dollar signs, only double braces interpolate, so the single braces stay plain
        // JSON.
        var fixture = CreateFixture($$"""{ "type": "Effect", "path": "Pierce", "startFrame": 1, "endFrame": {{endFrame}} }""");
        fixture.CastSkill();
        // Frame 5 is the last frame of the short element and the middle of the long one. The limit
        // of 20 steps turns a skill that never gets there into a failure instead of an endless
        // loop.
        Assert.True(fixture.Arena.RunStepsUntil(() => fixture.Caster.SkillController.m_CurLogicFrame == 5, 20));
        var effect = FindEffect("Pierce")!;
        fixture.Caster.PauseFrame(10);
        Assert.True(effect.Paused);
        // No step runs between the pause and the break, so the 10 paused frames cannot have
        // expired. The effect can resume only because the break itself releases it.
        fixture.Caster.SkillController.ForceBreak();
        Assert.False(effect.Paused);
    }

    [Fact]
    public void ElementsOfLateLayerMatchCurrentFrame()
    {
        // Puts the three elements on layer 2 with the same range, which is still open when the
        // layer is switched on after 10 steps.
        const string Frames = """ "layer": 2, "startFrame": 1, "endFrame": 25 """;
        var fixture = CreateFixture($$"""
            { "type": "Effect", "path": "Pierce", "attachType": "GameObj", "isLeaveLock": true, "leaveLockFrame": 4, {{Frames}} },
            { "type": "Warn", "path": "Glint", "targetScale": [3, 3, 3], "duration": 100, {{Frames}} },
            { "type": "Warn", "warnType": "ExMark", {{Frames}} }
            """);
        fixture.CastSkill(steps: 10);
        // While layer 2 is not selected, the effect is not even created, so the lookup gives null.
        Assert.Equal((null, false), (FindEffect("Pierce"), IsMarkShown()));
        fixture.Caster.SkillController.SetSkillActionPlayLayer(2);
        // The layer starts late, so its elements must catch up at once: the effect has no parent
        // because leaveLockFrame 4 has passed, and the warning already has its targetScale of 3.
        Assert.Equal((null, 3, true), (FindEffect("Pierce")!.SceneObject.Parent, FindEffect("Glint")!.SceneObject.Scale.Y, IsMarkShown()));
        fixture.Caster.SkillController.SetSkillActionPlayLayer(1);
        Assert.Equal((null, false), (FindEffect("Pierce"), IsMarkShown()));

        bool IsMarkShown() => fixture.Caster.GetHud<UnitHud>(HUD_TYPE.WarnExMark)!.IsActive;
    }

    [Fact]
    public void EffectOfLayerActivatedDuringHitStopIsPaused()
    {
        var fixture = CreateFixture("""{ "type": "Effect", "path": "Pierce", "layer": 2, "startFrame": 1, "endFrame": 25 }""");
        fixture.CastSkill(steps: 10);
        // The pause comes before the layer switch, so the effect is created during the hit stop
        // and has to start paused. The 8 steps below outlast the 4 paused frames.
        fixture.Caster.PauseFrame(4);
        fixture.Caster.SkillController.SetSkillActionPlayLayer(2);
        var effect = FindEffect("Pierce")!;
        Assert.True(effect.Paused);
        fixture.Arena.RunSteps(8);
        Assert.False(effect.Paused);
    }

    [Fact]
    public void ExclamationMarkStaysWhileAnyWarningShowsIt()
    {
        // Three warnings share one mark on the HUD. At frame 8 the first is over, the second runs
        // until frame 25, and the third waits on layer 2.
        var fixture = CreateFixture("""
            { "type": "Warn", "warnType": "ExMark", "startFrame": 1, "endFrame": 5 },
            { "type": "Warn", "warnType": "ExMark", "startFrame": 3, "endFrame": 25 },
            { "type": "Warn", "warnType": "ExMark", "layer": 2, "startFrame": 1, "endFrame": 25 }
            """);
        var (skills, mark) = (fixture.Caster.SkillController, fixture.Caster.GetHud<UnitHud>(HUD_TYPE.WarnExMark)!);
        fixture.CastSkill();
        Assert.True(fixture.Arena.RunStepsUntil(() => skills.m_CurLogicFrame == 8, 20)); // the first warning has ended
        // Returning from layer 2 to layer 1 ends the third warning. The mark must survive that,
        // because the second warning still needs it.
        foreach (int layer in new[] { 1, 2, 1 })
        {
            skills.SetSkillActionPlayLayer(layer);
            Assert.True(mark.IsActive);
        }
        skills.ForceBreak();
        Assert.False(mark.IsActive);
    }

    [Fact]
    public void LoopingSoundEndsWithElement()
    {
        var fixture = CreateFixture($$"""{ "type": "Audio", "audioID": {{SoundId}}, "isLoop": true, "startFrame": 1, "endFrame": 9 }""",
            ("Audios", $$"""{ "id": {{SoundId}}, "paths": ["Hit1"] }"""));
        // The steps add up: the checks come before the cast, 6 steps after it and 16 steps after
        // it. The last one lies beyond endFrame 9, so a loop that outlived its element would be
        // found.
        foreach (var (steps, isPlaying) in new[] { (0, false), (6, true), (10, false) })
        {
            if (steps == 6)
                fixture.CastSkill();
            fixture.Arena.RunSteps(steps);
            var sources = new List<AudioSource>();
            fixture.Caster.Avatar.m_RootTransform!.GetAll(sources, includeChildren: true);
            Assert.Equal(isPlaying, sources.Exists(source => source is { Loop: true, IsPlaying: true }));
        }
    }

    /// <summary>isChangePlayRates belongs to the random choice of a sound.</summary>
    [Theory]
    [InlineData(0, 1f)]
    [InlineData(1, 1.5f)]
    public void OnlyRandomlyChosenSoundFollowsSkillSpeed(int isRandom, float pitch)
    {
        var fixture = CreateFixture($$"""{ "type": "Audio", "audioID": {{SoundId}}, "startFrame": 1, "endFrame": 20 }""",
            ("Audios", $$"""{ "id": {{SoundId}}, "paths": ["Hit1"], "isRandom": {{isRandom}}, "isChangePlayRates": [1] }"""));
        // An extra speed of 500 raises the rate from 1 to 1.5, which is the pitch expected for the
        // random sound.
        fixture.Caster.GetSkill(SkillFixture.SkillId)!.ChangeExtraPlaySpeed(500, isAdd: true);
        fixture.CastSkill(steps: 4);
        var sources = new List<AudioSource>();
        fixture.Caster.Avatar.m_RootTransform!.GetAll(sources, includeChildren: true);
        // Taking the highest pitch means that the case expecting 1 also fails if a single source
        // was sped up.
        Assert.Equal(pitch, sources.Max(source => source.Pitch));
    }

    [Fact]
    public void ShowHideElementHidesEvenOwnHero()
    {
        var arena = CreateFixture("""{ "type": "ShowHide", "startFrame": 1, "endFrame": 9 }""").Arena;
        var (hero, isShown) = (arena.Hero, new List<bool>());
        // The action is played on the arena's own hero, not on the fixture's caster, to cover the
        // local player's model.
        hero.SkillController.PlaySkillAction(BattleHelper.GetSkillActionData("Staged"));
        // The samples are taken after 5 and 15 steps, one inside the range of frames 1 to 9 and
        // one after it, so the model must be hidden and then come back.
        foreach (int steps in new[] { 5, 10 })
        {
            arena.RunSteps(steps);
            isShown.Add(hero.Avatar.m_ModelObj!.Active);
        }
        Assert.Equal([false, true], isShown);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void OnlyOwnPlayerSeesVaultingLamplighterHalfTransparent(int player, bool isVisible)
    {
        const int VaultSlot = 8;
        // Both players use the same hero, so the two cases differ only in who vaults.
        var arena = new PresentationTestBattle(setup: new ArenaSetup { Heroes = ["Lamplighter", "Lamplighter"] }).Arena;
        arena.RunSteps(30);
        arena.SendCommand(player, new FreeSkillFrame { SkillSlotId = VaultSlot, Action = FREE_SKILL_ACTION.Press });
        arena.RunSteps(5);
        var avatar = arena.Scene.GetAllHeros()[player].Avatar;
        // One flag serves both values: the own hero stays visible but translucent, while the other
        // player's hero is hidden and not translucent.
        Assert.Equal((isVisible, isVisible), (avatar.m_ModelObj!.Active, avatar.IsTranslucent));
    }

    [Fact]
    public void NewModelContinuesCurrentAnimation()
    {
        // The element ends at frame 4, but durationTime 5000 keeps the new model in place for the
        // checks after 10 steps.
        var fixture = CreateFixture("""{ "type": "AvatarChange", "source": "Monster", "configId": 1005, "isUseTime": true, "durationTime": 5000, "startFrame": 3, "endFrame": 4 }""");
        var previousModel = fixture.Caster.Avatar.m_ModelObj!;
        string? clip = GetClipName();
        fixture.CastSkill(steps: 10);
        // Proves that the model was really swapped; without this, comparing the clips would say
        // nothing.
        Assert.NotEqual(previousModel, fixture.Caster.Avatar.m_ModelObj);
        Assert.Equal(clip, GetClipName());

        // Reads the current model on every call, so the second call looks at the new one. A model
        // without an Animator gives null.
        string? GetClipName() => fixture.Caster.Avatar.m_ModelObj!.Get<Animator>() is { } animator ? animator.States![animator.State]?.Name : null;
    }

    [Fact]
    public void ShaderEffectOfSingleFrameEnds()
    {
        var fixture = CreateFixture("""{ "type": "ShaderEffect", "res": "Frozen", "startFrame": 2, "endFrame": 2 }""");
        var model = fixture.Caster.Avatar.m_ModelObj!.Get<ModelInstance>()!;
        fixture.CastSkill();
        // The effect starts and ends on frame 2, so the test steps until the blue appears instead
        // of guessing the step at which it can be seen.
        Assert.True(fixture.Arena.RunStepsUntil(() => model.GetEffectColor(ModelEffect.Flash).B == 1, 10));
        fixture.Arena.RunSteps(5);
        Assert.Equal(0, model.GetEffectColor(ModelEffect.Flash).A);
    }

    [Fact]
    public void ElementWithoutTargetDoesNotReleaseCamera()
    {
        const string Follow = """ "type": "ScreenEffect", "isNotMainActorEffective": true, "screenEffectType": "TargetMatter", "followMatterType": "Monster" """;
        // The second element looks for a monster that this test does not create. It starts and
        // ends while the first is following the dummy, so its end must leave the camera alone.
        var fixture = CreateFixture($$"""
            { {{Follow}}, "followMatterConfigId": {{SkillFixture.DummyId}}, "startFrame": 1, "endFrame": 20 },
            { {{Follow}}, "followMatterConfigId": 4, "startFrame": 2, "endFrame": 4 }
            """);
        var dummy = fixture.CreateDummy(14);
        fixture.CastSkill(steps: 10);
        Assert.Same(dummy, BattleView.Camera.m_FollowMatter);
    }

    [Fact]
    public void EachElementEndsOnlyItsOwnCameraShake()
    {
        const string Shake = """ "type": "ScreenShake", "op": "SHAKE_CLIP", "startFrame": 1 """;
        // Up has the higher priority but ends at frame 3, while Down runs until frame 20. After 10
        // steps only Down may remain, which puts the camera 1 below its rest height.
        var fixture = CreateFixture($$"""
            { {{Shake}}, "clip": "Up", "priority": 6, "endFrame": 3 }, { {{Shake}}, "clip": "Down", "priority": 5, "endFrame": 20 }
            """);
        var camera = BattleView.Camera.CameraTransform!;
        // Must be read before the cast, since the shake moves this same transform.
        float restPosition = camera.Position.Y;
        fixture.CastSkill(steps: 10);
        Assert.Equal(restPosition - 1, camera.Position.Y, 0.001f);
    }

    [Fact]
    public void CursorStopsAtTargetPosition()
    {
        const int FrostBellSlot = 3;
        var arena = new PresentationTestBattle(setup: new ArenaSetup { Heroes = ["Lamplighter"] }).Arena;
        var slot = arena.Hero.GetComboSkill(FrostBellSlot)!;
        Send(FREE_SKILL_ACTION.Press, JoyVec.zero);
        Send(FREE_SKILL_ACTION.Drag, new JoyVec(1, 0));
        arena.RunSteps(5);
        arena.Hero.StopSkillJoyMove();
        // Draws once more without a logic step. After the joystick has stopped, the drawn cursor
        // must stand exactly on the slot's position and not run ahead or lag behind.
        arena.Hero.UpdateGraphic(16, 0.5f);
        Assert.Equal(slot.CursorPosition.vector3, FindEffect("Cursor")!.SceneObject.WorldPosition);

        void Send(FREE_SKILL_ACTION action, JoyVec direction) =>
            arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = FrostBellSlot, Action = action, JoyDir = direction });
    }

    /// <summary>
    /// Gives null when no registered effect has this name, which the tests use as proof that an
    /// effect is absent.
    /// </summary>
    private static EffectInstance? FindEffect(string name) => RenderRegistry.Effects.FirstOrDefault(effect => effect.SceneObject.Name == name);

    /// <summary>
    /// Adds the shader and the two camera clips that some of the tests name in their elements. Up
    /// and Down move by 1 in opposite directions on Y, so the sign of the offset tells which clip
    /// is playing.
    /// </summary>
    private static SkillFixture CreateFixture(string elements, params (string Table, string Rows)[] rows)
    {
        var files = SkillFixture.CreateFiles(elements, rows);
        files["ShaderEffect/Frozen.shader.json"] = """{ "color": "blue", "range": 0.5 }""";
        files["Animation/Camera/Up.clip.json"] = """{ "ms": 600, "tracks": { "": { "move": [[0, 0, 1, 0]] } } }""";
        files["Animation/Camera/Down.clip.json"] = """{ "ms": 600, "tracks": { "": { "move": [[0, 0, -1, 0]] } } }""";
        return new SkillFixture(new PresentationTestBattle(files).Arena);
    }
}
