/*
 * Checks the battle UI through what a player would see. A test creates a battle, changes it
 * through the UI interface, a unit or a script function, advances time and then looks up visible
 * UI objects by name. Time passes only in RunFor, which takes milliseconds, and in the arena
 * methods that run steps, so a change may need one of them before it is visible. Tests of script
 * notifications add a script host before the battle, and replace bridge functions with Lua
 * functions that record their calls.
 */
namespace Frameward.Presentation.Tests.Battle;

public class BattleHudTests
{
    /// <summary>
    /// Read anew on each access, so it refers to the UI of the battle that the current test has
    /// created.
    /// </summary>
    private static IBattleUIOrnament Ornament => BattleView.Ornament;

    /// <summary>
    /// 4000 health in 4 layers is 1000 per layer. 2500 is two full layers and a half, shown as ×3
    /// with the bar half full. Exactly 1000 is one full layer, not an empty second one, and the
    /// count stays at ×1 even at 0.
    /// </summary>
    [Fact]
    public void BossBarShowsCurrentHealthLayer()
    {
        var battle = new PresentationTestBattle();
        Ornament.AddBossInfo(77, "Warden", "Warden");
        Ornament.SetBossHp(77, 4000, 4000, 4);
        Ornament.ShowBossInfo(77);
        var bar = Assert.Single(battle.FindVisibleUiObjects("Boss"));
        foreach (var (hp, count, fill) in new[] { (2500, "×3", 0.5f), (1000, "×1", 1), (1, "×1", 0.001f), (0, "×1", 0) })
        {
            Ornament.ChangeBossHpValue(77, hp, 4000, 4);
            // The bar shows the new value only after the update time has passed.
            battle.RunFor(PresentationTestBattle.Global.healthUpdate);
            Assert.Equal((count, fill), (bar.Find("Layers")!.Get<Label>()!.Text, bar.Find("Hp/Fill")!.Get<Image>()!.FillAmount));
        }
    }

    [Fact]
    public void LevelCanChangeNumberOfHealthLayers()
    {
        const int AttributesId = 77, LevelId = 1001;
        var battle = new PresentationTestBattle(SkillFixture.CreateFiles("",
            ("MonsterUnitAttrs", $$"""{ "id": {{AttributesId}}, "levelId": {{LevelId}}, "hpNum": 5 }""")));
        // The monster must refer to the new attributes before it is created.
        DataManager.GetContainer<MonstersConfig>().GetData(PresentationTestBattle.WardenMonsterId)!.unitAttrsId = AttributesId;
        var boss = battle.Arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 25);
        Ornament.ShowBossInfo(boss.EntityIndex);
        Assert.Equal("×5", Assert.Single(battle.FindVisibleUiObjects("Boss")).Find("Layers")!.Get<Label>()!.Text);
    }

    /// <summary>
    /// The displayed health falls evenly from 900 to 500 thousandths during the time limit,
    /// whatever the real health is.
    /// </summary>
    [Fact]
    public void GuildBossHealthTextDependsOnTimeNotDamage()
    {
        var battle = new PresentationTestBattle();
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.GuildDayFB;
        var info = ClientPlayer.BattleLevelInfo!.LevelInfo;
        (info.StartHp, info.EndHp) = (900, 500);
        // With a limit of 100 steps, the text falls by 0.4 percent points per step.
        BattleMain.Instance.LevelData!.LevelLimitTime = 100 * Arena.StepMs;
        var boss = battle.Arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 25);
        Ornament.ShowBossInfo(boss.EntityIndex);
        var count = Assert.Single(battle.FindVisibleUiObjects("Boss")).Find("Layers")!.Get<Label>()!;
        battle.Arena.RunSteps();
        double before = double.Parse(count.Text);
        Assert.InRange(before, 85, 90);

        boss.Attr.ChangeHp(-boss.Attr.GetMaxHp() / 5, battle.Arena.Hero.EntityIndex, default, false, true, false);
        battle.Arena.RunSteps(25);
        // 25 steps are a quarter of the limit, which lowers the text by 10 points. The hit took 20
        // percent of the real health and must not show.
        Assert.Equal(before - 10, double.Parse(count.Text), 0.2);
        // Now the time limit has passed, and the text stays at the end value.
        battle.Arena.RunSteps(100);
        Assert.Equal("50.0", count.Text);
    }

    /// <summary>
    /// The markers must not depend on the start of a round, so the check comes right when the first
    /// one starts.
    /// </summary>
    [Theory]
    [InlineData("Duel")]
    [InlineData("Team")]
    public void TeamMarkersAppearBeforeFirstRound(string setup)
    {
        var battle = new PresentationTestBattle(setup: PvpFixture.CreateSetup(setup));
        battle.Arena.RunUntilRoundStarts();
        Assert.Equal(2, battle.FindVisibleUiObjects("Side").Count);
    }

    [Fact]
    public void BossBarShowsNearestLivingBossAfterWarning()
    {
        var battle = new PresentationTestBattle();
        var (far, near) = (battle.Arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 25),
            battle.Arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 9));
        // Both bosses are the same kind of monster, so different texts are needed to tell whose
        // bar is shown.
        Ornament.SetBossHpCountTxt(far.EntityIndex, "far");
        Ornament.SetBossHpCountTxt(near.EntityIndex, "near");
        // After 2500 ms the warning is still visible and holds back the bar. It is gone 300 ms
        // later.
        battle.RunFor(2500);
        Assert.Equal((1, 0, 1), (battle.FindVisibleUiObjects("Warning").Count, battle.FindVisibleUiObjects("Boss").Count,
            battle.FindVisibleUiObjects("Marker").Count));

        battle.RunFor(300);
        Assert.Empty(battle.FindVisibleUiObjects("Warning"));
        Assert.Equal("near", Assert.Single(battle.FindVisibleUiObjects("Layers")).Get<Label>()!.Text);
        near.ForceKill();
        // The switch to the other boss may take several steps, so wait for the text instead of a
        // fixed time.
        Assert.True(battle.Arena.RunStepsUntil(() => battle.FindVisibleUiObjects("Layers") is [var one] && one.Get<Label>()!.Text == "far"));

        far.ReadyRemove();
        battle.Arena.RunSteps(2);
        Assert.Empty(battle.FindVisibleUiObjects("Boss"));
    }

    [Fact]
    public void RevivedBossLooksAliveAgain()
    {
        var battle = new PresentationTestBattle();
        var (hero, boss) = (battle.Arena.Hero, battle.Arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 25));
        // Long enough for the boss warning to end, because the bar is hidden until then.
        battle.RunFor(3000);
        Assert.Equal((1, 1, 0), GetDisplay());
        boss.ForceKill();
        battle.RunFor(5000);
        var dead = GetDisplay();
        Assert.True(dead is (0, 0, > 0), $"{dead}");

        // A projectile can hit the hero after the boss has died.
        Assert.True(new TestHit(1).Apply(boss, hero));
        Assert.Equal(dead, GetDisplay());

        PandoraSystem.RebirthUnit(boss.EntityIndex, hero.EntityIndex);
        battle.RunFor(200);
        Assert.Equal((1, 1, 0), GetDisplay());

        (int Bars, int Markers, float Tint) GetDisplay() => (battle.FindVisibleUiObjects("Boss").Count, battle.FindVisibleUiObjects("Marker").Count,
            boss.Avatar.m_ModelObj!.Get<ModelInstance>()!.GetEffectColor(ModelEffect.Flash).A);
    }

    [Fact]
    public void ScriptThatChangesMaxHpUpdatesHpBar()
    {
        var scripts = new SceneObject("Application").Add<TestScriptHost>();
        var hero = new PresentationTestBattle().Arena.Hero;
        // The recorder is installed after the battle has started, so events from the start are not
        // in the list. It leaves out the role argument.
        scripts.CreateLua().DoString("function CsharpBridge.SendLogicEventWithArgs(event, role, hp, maxHp) note(event, hp, maxHp) end");
        int previousMaxHp = hero.Attr.GetMaxHp();
        PandoraSystem.ChangeRateMaxHp(hero.EntityIndex, 200);
        Assert.True(hero.Attr.GetMaxHp() > previousMaxHp);
        // The script must receive the new maximum, not the one from before the change.
        Assert.Equal($"Battle_HpChange {hero.Attr.HP} {hero.Attr.GetMaxHp()}", scripts.TakeRecordedCalls());
    }

    /// <summary>
    /// Both side rooms are entered one after the other in the same battle, and the lamps must keep
    /// the same colors. Lamps with an inactive parent are not counted.
    /// </summary>
    [Fact]
    public void LevelProgressDisplayIsUnchangedInSideRooms()
    {
        const int ShrineRoomId = 30003, HoardRoomId = 30005;
        var battle = new PresentationTestBattle(setup: ArenaSetupFactory.Create(BattleSetup.Read("Undercroft", SampleFiles.Read, "Veteran")));
        var level = BattleMain.Instance.BattleLevel!;
        foreach (int room in new[] { ShrineRoomId, HoardRoomId })
        {
            level.EnterRoom(level.GetSceneByID(room)!);
            Assert.Equal([Palette.Gold, Palette.Gold, Palette.Cream, Palette.Plum],
                battle.FindVisibleUiObjects("Lamp").Where(lamp => lamp.Parent!.Active).Select(lamp => lamp.Get<Polygon>()!.Color));
        }
    }

    /// <summary>
    /// A connection change that arrives while no hero can act must not be lost. Each pass ends a
    /// round by killing the blue hero, sends the command in the pause and checks the icon in the
    /// next round: on after the disconnect, then off after the reconnect.
    /// </summary>
    [Theory]
    [InlineData("TeamDuo")]
    [InlineData("TavernDuo")]
    public void DisconnectIconIsUpdatedBetweenRounds(string name)
    {
        var arena = new PresentationTestBattle(setup: PvpFixture.CreateSetup(name)).Arena;
        arena.RunUntilRoundStarts();
        foreach (var command in (FrameSyncCmd[])[new ReconnectBeginFrame(), new ReconnectEndFrame()])
        {
            arena.GetBlueHero().ForceKill();
            // Waits for the pause between rounds, since a command sent earlier would test the
            // wrong case.
            Assert.True(arena.RunStepsUntil(() => !arena.GetRedHero().CanAction()));
            arena.SendCommand(0, command);
            arena.RunUntilRoundStarts();
            Assert.Equal(command is ReconnectBeginFrame, arena.GetRedHero().GetHud<UnitHud>(HUD_TYPE.Reconnect)!.IsActive);
        }
    }

    [Fact]
    public void LabelsInLayoutAreLocalized()
    {
        var battle = new PresentationTestBattle();
        Ornament.hudView.Combo(2);
        Assert.Contains("Battle_Hits", battle.GetVisibleTexts()); // the key without "@", because the test has no localized strings
    }

    [Fact]
    public void DamageNumbersRespectMaxValueAndSettings()
    {
        var battle = new PresentationTestBattle();
        var (hero, monster) = (battle.Arena.Hero, battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7));
        battle.Arena.RunSteps();
        PresentationTestBattle.Global.maxHurtValue = 999999;
        // One above the maximum, so the number is capped and gets a plus sign. The negative sign
        // is not shown.
        Ornament.Damage(hero, monster, -1_000_000);
        Ornament.AddHp(hero, hero.Avatar.m_ModelObj, 1200);
        // From here on, numbers for hits by or on the own hero are hidden. The two numbers above
        // already exist and stay, and the hit without an attacker is still shown.
        BattleQualitySetting.IsShowSelfJumpFont = false;
        Ornament.Damage(hero, monster, 1);
        Ornament.Damage(monster, hero, 2);
        Ornament.Damage(null, monster, 3);
        battle.Arena.RunSteps();
        // The list is not in the order of creation: the capped number was created first.
        Assert.Equal(["+1,200", "3", "999999+"], battle.GetFloatingTexts());
        battle.RunFor(800);
        Assert.Empty(battle.GetFloatingTexts());
    }

    /// <summary>
    /// The skill costs health without any hit, and the cost must appear as one number without a
    /// sign.
    /// </summary>
    [Fact]
    public void HpCostOfSkillIsShownAsDamage()
    {
        var battle = new PresentationTestBattle();
        battle.Arena.RunSteps(30);
        battle.Arena.Hero.FreeSingleSkillBySkillId(10701); // Daybreak
        battle.Arena.RunSteps();
        Assert.Equal(["600"], battle.GetFloatingTexts());
    }

    /// <summary>
    /// Adds one number per step to two monsters at the same place, so that the numbers compete for
    /// space. At each step, no two of them may overlap, nor may any cover the area around the head
    /// of the boss.
    /// </summary>
    [Fact]
    public void DamageNumbersDoNotOverlap()
    {
        var battle = new PresentationTestBattle();
        var (boss, minion) = (battle.Arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 8),
            battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 8));
        battle.RunFor(1500);
        int maxCount = 0;
        for (int step = 0; step < 60; step++)
        {
            Ornament.Damage(battle.Arena.Hero, step % 2 == 0 ? boss : minion, 1000 + step);
            battle.Arena.RunSteps();
            var face = battle.Camera.WorldToScreen(boss.Avatar.m_ModelObj!.Find("Bind_Head")!.WorldPosition);
            List<Rect> areas = [new(face.X - 20, face.Y - 20, 40, 40), .. battle.FindVisibleUiObjects("Sign").Select(GetDigitArea)];
            maxCount = Math.Max(maxCount, areas.Count);
            // Each area is compared with those before it, so each pair is checked once. Areas that
            // only touch have an intersection without width or height and are allowed.
            for (int i = 0; i < areas.Count; i++)
                Assert.DoesNotContain(areas[..i], other => Rect.Intersect(other, areas[i]) is { Width: > 0, Height: > 0 });
        }
        // Without enough numbers at the same time, the test would pass without checking anything.
        // The head area is included in the count.
        Assert.True(maxCount > 6, $"only {maxCount} areas were visible at once, which is too few for this test");

        // The line of text is taller than the digits, so use only the middle part of the line.
        static Rect GetDigitArea(SceneObject sign) =>
            sign.Find("Text")!.Get<LayoutBox>()!.ScreenRect is var line ? line with { Y = line.Y + line.Height * 0.2f, Height = line.Height * 0.6f } : default;
    }

    /// <summary>
    /// The monster is far enough away to get a marker, so only the layer can hide it. Moving the
    /// hero to the same layer must bring the marker back.
    /// </summary>
    [Fact]
    public void EnemyInOtherSceneLayerHasNoMarker()
    {
        var battle = new PresentationTestBattle();
        var (scene, hero) = (battle.Arena.Scene, battle.Arena.Hero);
        scene.SetSceneVisibleState(true);
        scene.ApplyHeroToSceneLayer(hero, LayerSceneTag.Layer1, false);
        scene.ApplyHeroToSceneLayer(battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 28), LayerSceneTag.Layer2, false);
        battle.Arena.RunSteps();
        Assert.Empty(battle.FindVisibleUiObjects("Marker"));
        scene.ApplyHeroToSceneLayer(hero, LayerSceneTag.Layer2, false);
        battle.Arena.RunSteps();
        Assert.Single(battle.FindVisibleUiObjects("Marker"));
    }

    [Fact]
    public void OffScreenMarkersUseCameraOfCutscene()
    {
        var battle = new PresentationTestBattle();
        battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 28);
        battle.Arena.RunSteps();
        Assert.Single(battle.FindVisibleUiObjects("Marker"));

        // The copy must be made before the battle camera is disabled, so that the copy is enabled.
        var cutsceneCamera = battle.Camera.SceneObject.Clone();
        // Moves the view far enough to the right that the monster at 28 is on the screen and needs
        // no marker.
        cutsceneCamera.Position += new Vec3(20, 0, 0);
        battle.Camera.Enabled = false;
        battle.Arena.RunSteps();
        Assert.Empty(battle.FindVisibleUiObjects("Marker"));
    }

    /// <summary>
    /// The names of the first monster, a boss, and of the last one, a friendly summon, are visible by default. The name of the second one is hidden by default.
    /// </summary>
    [Fact]
    public void ScriptOfNewMonsterCanChangeNameAndBossBar()
    {
        const int ScriptId = 9101, BuffId = 9102;
        new SceneObject("Application").Add<TestScriptHost>();
        // The records form a chain: the skill summons entity 901, which is a normal monster, and
        // the buff runs the script when a monster is created with it.
        var files = SkillFixture.CreateFiles("""{ "type": "Summon", "endFrame": 5, "data": { "2": { "entityType": "MONSTER", "entityId": 901 } } }""",
            ("Summons", $$"""{ "id": 901, "relatedId": {{PresentationTestBattle.BarklingMonsterId}} }"""),
            ("Buffs", $$"""{ "id": {{BuffId}}, "prob": 1000, "buffType": 3, "duration": 9000, "pandoraIds": [{{ScriptId}}] }"""),
            ("BattlePandoras", $$"""{ "id": {{ScriptId}}, "scriptId": {{ScriptId}} }"""),
            ("BattlePandoraScripts", $$"""{ "id": {{ScriptId}}, "scriptName": "Sign" }"""));
        // The flag belongs to the shared table Sign, not to the instance, so each new monster
        // flips it. It starts as true, so the first monster gets false, the second true and the
        // summon false, each the opposite of its default.
        files["Lua/pandora/Sign.lua"] = """
            Sign = { isNameShown = true }
            function Sign:new() return setmetatable({}, { __index = self }) end
            function Sign:OnInit(owner)
              Sign.isNameShown = not Sign.isNameShown
              PandoraSystem.SetMonsterName(owner, 0, Sign.isNameShown)
              PandoraSystem.SetBossStyleCustomImgEnable(owner, "Swirl", true)
            end
            """;
        var battle = new PresentationTestBattle(files);
        foreach (var (monsterId, isNameShown) in new[] { (PresentationTestBattle.WardenMonsterId, false), (PresentationTestBattle.BarklingMonsterId, true) })
        {
            // Must be set before the monster is created, because the buff is applied at birth.
            DataManager.GetContainer<MonstersConfig>().GetData(monsterId)!.bornBuffs = [BuffId];
            var monster = battle.Arena.CreateMonster(monsterId, 9);
            Ornament.ShowBossInfo(monster.EntityIndex);
            Assert.Equal(isNameShown, monster.GetHud<UnitNameHud>(HUD_TYPE.Name)!.IsActive);
        }
        // The script enables the image for each monster, but only one bar is displayed.
        Assert.Single(battle.FindVisibleUiObjects("Custom"));

        // The summon ends at frame 5, so six steps are enough for the monster to appear.
        new SkillFixture(battle.Arena).CastSkill(steps: 6);
        var summon = Assert.Single(battle.Arena.Scene.GetAllMonster(), monster => monster.HasMaster());
        Assert.False(summon.GetHud<UnitNameHud>(HUD_TYPE.Name)!.IsActive);
    }

    [Fact]
    public void ScriptCanShowHpBarAgainAfterItWasHidden()
    {
        var battle = new PresentationTestBattle();
        var monster = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 9);
        var bar = monster.GetHud<UnitHpHud>(HUD_TYPE.HP)!;
        // The bar hides itself between 2500 and 3500 ms after it was shown. The second pass proves
        // that showing it again restarts this time.
        for (int i = 0; i < 2; i++)
        {
            PandoraSystem.ShowHud(monster.EntityIndex, HUD_TYPE.HP, true);
            battle.RunFor(2500);
            Assert.True(bar.IsActive);
            battle.RunFor(1000);
            Assert.False(bar.IsActive);
        }
    }

    /// <summary>The skill itself ensures that the effect is played once per cast. Not every skill with an effect has a progress bar.</summary>
    [Fact]
    public void ChargeEffectIsPlayedForEachCast()
    {
        var battle = new PresentationTestBattle();
        var bar = battle.Arena.Hero.GetHud<UnitSkillChargeHud>(HUD_TYPE.SkillCharge)!;
        // The second call comes while the first effect is still there, and must add another one
        // instead of being ignored.
        bar.PlayEff("Daybreak");
        bar.PlayEff("Daybreak");
        Assert.Equal(2, RenderRegistry.Effects.Count(effect => effect.SceneObject.Name == "Daybreak"));
    }

    [Fact]
    public void SkillButtonHighlightedBeforeBattleViewOpensGlows()
    {
        var scripts = new SceneObject("Application").Add<TestScriptHost>();
        var hero = new PresentationTestBattle().Arena.Hero;
        // The view is not loaded yet, so these states must be remembered. Slot 3 is switched off
        // again and must not be reported later.
        PandoraSystem.ShowSkillSlotActiveEffect(hero.EntityIndex, 2, true);
        PandoraSystem.ShowSkillSlotActiveEffect(hero.EntityIndex, 3, true);
        PandoraSystem.ShowSkillSlotActiveEffect(hero.EntityIndex, 3, false);
        scripts.CreateLua().DoString("function CsharpBridge.ShowSkillActiveEff(slot, isShown) note(slot, isShown) end");
        // Loading the view passes the remembered state to the script, which is why the recorder is
        // installed just before.
        BattleManager.Instance.LoadBattleView();
        Assert.Equal("2 true", scripts.TakeRecordedCalls());
    }

    /// <summary>
    /// An active name must stay invisible until a step has placed it, or it would flash at a wrong
    /// position.
    /// </summary>
    [Fact]
    public void UnitNameIsHiddenUntilPositioned()
    {
        var battle = new PresentationTestBattle();
        var name = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 8).GetHud<UnitNameHud>(HUD_TYPE.Name)!;
        name.SetText("Wisp");
        name.SetActive(true);
        Assert.DoesNotContain("Wisp", battle.GetVisibleTexts());
        battle.Arena.RunSteps();
        Assert.Contains("Wisp", battle.GetVisibleTexts());
    }

    [Fact]
    public void OverlappingDroppedItemLabelsAreStacked()
    {
        var battle = new PresentationTestBattle();
        // All labels share this position, so without stacking they would cover each other
        // completely.
        var spot = new SceneObject("Spot") { Position = new Vec3(7, 0, 0) };
        foreach (string thing in new[] { "Tea", "Coin", "Bell" })
        {
            var name = BattleView.Units.CreateDropHud();
            name.Create(spot);
            name.SetDropName(thing, Color.White);
        }
        battle.Arena.RunSteps();
        float[] heights = [.. battle.FindVisibleUiObjects("Drop").Select(name => name.Get<LayoutBox>()!.ScreenRect.Y)];
        Assert.Equal(3, heights.Length);
        float line = battle.FindVisibleUiObjects("Drop")[0].Get<LayoutBox>()!.ScreenRect.Height;
        // Each label is one line height away from the previous one. The tolerance absorbs the
        // rounding to one decimal.
        Assert.Equal([0, line, 2 * line], heights.Select(height => MathF.Round(height - heights[0], 1)), (a, b) => MathF.Abs(a - b) < 0.2f);
    }

    [Fact]
    public void ComboCounterExpiresAndF2HidesBattleUi()
    {
        var battle = new PresentationTestBattle();
        Ornament.hudView.Combo(18);
        // The counter is checked 100 ms before and 100 ms after the end of its interval.
        battle.RunFor(PresentationTestBattle.Global.battleComboInterval - 100);
        Assert.Contains("\"Battle_ComboFierce\"", Ui.Describe(Assert.Single(battle.FindVisibleUiObjects("Combo"))));
        battle.RunFor(200);
        Assert.Empty(battle.FindVisibleUiObjects("Combo"));

        // The UI is still visible in the second pass, after a step with F2 held. It is hidden only
        // after the step in which the key is released.
        foreach (var key in new[] { Key.F2, Key.None })
        {
            Assert.NotEmpty(battle.FindVisibleUiObjects("Top"));
            ((FakeWindow)MainLoop.Window!).HeldKey = key;
            battle.Arena.RunSteps();
        }
        Assert.Empty(battle.FindVisibleUiObjects("Top"));
    }

    [Fact]
    public void ScriptsAreNotifiedOfCooldownStartAndBossWarningEnd()
    {
        var scripts = new SceneObject("Application").Add<TestScriptHost>();
        var battle = new PresentationTestBattle();
        var lua = scripts.CreateLua();
        // All three functions are recorded, so an unexpected call would appear in the result. The
        // finish event must not cause one.
        foreach (string name in new[] { "BattleViewSkillCD", "BattleViewSkillCDFinish", "HideRssItemAndInspireItem" })
            lua.DoString($"function CsharpBridge.{name}(...) note('{name}', ...) end");
        Ornament.Show();
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDEnter, 2, 3000);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDFinish);
        Ornament.ShowBossWarning(null, "Warden");
        // Long enough for the warning to end, which triggers the second expected call.
        battle.RunFor(6000);
        Assert.Equal("BattleViewSkillCD 2 3000, HideRssItemAndInspireItem", scripts.TakeRecordedCalls());
    }

    [Fact]
    public void HidingBossBarHidesTooltipOfPressedIcon()
    {
        var scripts = new SceneObject("Application").Add<TestScriptHost>();
        var battle = new PresentationTestBattle();
        scripts.CreateLua().DoString("function CsharpBridge.SendToOpenViewWithArgs(event) note(event) end");
        Ornament.AddBossInfo(77, "Warden", "Warden");
        Ornament.ShowBossInfo(77);
        Ornament.SetBossCycleSysMech(77, 1, null, "tip", null, 1);
        // Presses the icon without releasing it, so only hiding the bar can close the tooltip.
        Assert.Single(battle.FindVisibleUiObjects("Mechanism")).Get<PointerEvents>()!.Down.Emit(default);
        Ornament.HideAllBossInfo();
        Assert.Equal("ShowBattleSysMechTip, HideBattleSysMechTip", scripts.TakeRecordedCalls());
    }

    [Fact]
    public void ShowingViewHidesPreviousViewButNotOverlays()
    {
        // Each view loads the layout that has its class name. Empty layouts are enough, because
        // only the visibility is tested.
        var files = new MemorySource { ["UI/View/Map.ui.json"] = "{}", ["UI/View/Bag.ui.json"] = "{}", ["UI/View/Meter.ui.json"] = "{}" };
        var (battle, views) = (new PresentationTestBattle(files), BattleView.Views);
        views.Show<Map>();
        views.Show<Meter>();
        views.Show<Bag>();
        // The views are listed in the order of creation: Map, Meter, Bag. Bag hides Map, but Meter
        // is an overlay and stays.
        Assert.Equal([false, true, true], Views().Select(view => view.Active));
        views.Show<Map>();
        // Map is still the first entry, so the existing view was shown again instead of being
        // created anew.
        Assert.Equal([true, true, false], Views().Select(view => view.Active));
        views.Dispose();
        battle.Arena.RunSteps();
        Assert.Empty(Views());

        // Evaluated on each call, so each assertion sees the current children.
        IEnumerable<SceneObject> Views() => battle.UiRoot.Children.Where(view => view.Name is nameof(Map) or nameof(Bag) or nameof(Meter));
    }

    [Fact]
    public void DisplayedBattleAllocatesLittleAndLeaksNoObjects()
    {
        const int steps = 400;
        var battle = new PresentationTestBattle();
        var arena = battle.Arena;
        // Debug messages would add allocations that do not belong to the display.
        GameLog.IsDebugLogEnable = false;
        BattleMonster[] monsters = [arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 8, isAiEnabled: true),
            arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7, isAiEnabled: true)];
        arena.Hero.SetAIToggle(true);
        // The first fight is a warm-up. It creates the objects that can be reused later, so that
        // only the continuous allocations are measured in the second one.
        Fight();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Fight();
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / (2 * steps), 0, 1024);
        // Ensures that floating numbers were really created, since a battle without hits would
        // allocate little anyway.
        Assert.NotNull(battle.UiRoot.Find("BattleUIOrnament/Top/Hits/Floating")!.Children.ElementAtOrDefault(1));

        // The transition is still running when the battle ends, and must be removed with
        // everything else.
        BattleView.Camera.PlayBlackScreenTransition(5000);
        arena.LeaveBattle();
        // Runs one more frame before the objects are counted.
        MainLoop.RunFrame(0.01);
        Assert.Empty(battle.UiRoot.Children);
        Assert.Empty(RenderRegistry.Models);
        Assert.Empty(RenderRegistry.Effects);
        Assert.Single(RenderRegistry.Canvases);

        void Fight()
        {
            for (int i = 0; i < steps; i++)
            {
                // Restoring the health in each step keeps all units alive, so both fights have the
                // same participants.
                arena.Hero.Attr.SetHp(int.MaxValue);
                foreach (var monster in monsters)
                    monster.Attr.SetHp(int.MaxValue);
                arena.RunSteps();
            }
        }
    }

    private sealed class Map : View;

    private sealed class Bag : View;

    private sealed class Meter : View
    {
        /// <summary>
        /// The layer decides whether showing another view hides this one.
        /// </summary>
        protected override void OnInit() => Layer = ViewLayer.OverLay;
    }
}
