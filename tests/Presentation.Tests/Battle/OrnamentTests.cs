/*
 * Checks what the player sees in a battle: boss bars, warnings, floating numbers, markers, names,
 * lanterns and views. A test builds a Theatre, triggers something through BattleView or the battle
 * itself, advances time with Wait or Arena.Steps, and then looks up UI objects by name with Seen.
 * The Theatre must come before any use of the UI. The last test also measures memory and checks
 * what remains after leaving.
 */
namespace Frameward.Presentation.Tests.Battle;

public class OrnamentTests
{
    /// <summary>
    /// Read anew at each use, so a test gets the ornament that BattleView holds at that moment.
    /// </summary>
    private static IBattleUIOrnament Ornament => BattleView.Ornament;

    [Fact]
    public void ABossBarShowsTheLayerThatHoldsTheHealth()
    {
        var theatre = new Theatre();
        Ornament.AddBossInfo(77, "Warden", "Warden");
        Ornament.SetBossHp(77, 4000, 4000, 4);
        Ornament.ShowBossInfo(77);
        var bar = Assert.Single(theatre.Seen("Boss"));
        // 4000 HP in 4 layers make 1000 per layer. 2500 HP is two full layers and half of the
        // third, hence "×3" and 0.5. Exactly 1000 counts as a full last layer, not as an empty
        // second one, and 0 stays at "×1".
        foreach (var (hp, count, fill) in new[] { (2500, "×3", 0.5f), (1000, "×1", 1), (1, "×1", 0.001f), (0, "×1", 0) })
        {
            Ornament.ChangeBossHpValue(77, hp, 4000, 4);
            // The fill is read only after the configured update time has passed.
            theatre.Wait(Theatre.Global.healthUpdate);
            Assert.Equal((count, fill), (bar.Find("Layers")!.Get<Label>()!.Text, bar.Find("Hp/Fill")!.Get<Image>()!.FillAmount));
        }
    }

    [Fact]
    public void TheGuildsBossSeemsToLoseHealthWithTheTimeAndNotByBlows()
    {
        var theatre = new Theatre();
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.GuildDayFB;
        // The values are thousandths: 900 is shown as 90.0 and 500 as 50.0.
        var info = ClientPlayer.BattleLevelInfo!.LevelInfo;
        (info.StartHp, info.EndHp) = (900, 500);
        // A limit of 100 steps spreads the fall of 40 points evenly, which is 0.4 points per step.
        BattleMain.Instance.LevelData!.LevelLimitTime = 100 * Arena.Step;
        var boss = theatre.Arena.Monster(Theatre.Warden, 25);
        Ornament.ShowBossInfo(boss.EntityIndex);
        var count = Assert.Single(theatre.Seen("Boss")).Find("Layers")!.Get<Label>()!;
        theatre.Arena.Steps();
        double before = double.Parse(count.Text);
        Assert.InRange(before, 85, 90);

        // The blow takes a fifth of the boss's health. If it counted, the number would drop by 20
        // points more than expected below.
        boss.Attr.ChangeHp(-boss.Attr.GetMaxHp() / 5, theatre.Arena.Hero.EntityIndex, default, false, true, false);
        theatre.Arena.Steps(25);
        // 25 steps at 0.4 points each make 10.
        Assert.Equal(before - 10, double.Parse(count.Text), 0.2);
        theatre.Arena.Steps(100);
        // More than 100 steps have now passed, so the number must rest at the end value and not
        // fall further.
        Assert.Equal("50.0", count.Text);
    }

    [Fact]
    public void TheWarningGivesWayToTheNearestBossAndThatToTheNext()
    {
        var theatre = new Theatre();
        var (far, near) = (theatre.Arena.Monster(Theatre.Warden, 25), theatre.Arena.Monster(Theatre.Warden, 9));
        // The texts only serve to tell which of the two bosses the bar belongs to.
        Ornament.SetBossHpCountTxt(far.EntityIndex, "far");
        Ornament.SetBossHpCountTxt(near.EntityIndex, "near");
        theatre.Wait(2500);
        // The warning still holds the bar back at 2500 ms; 300 ms later it must have made room.
        Assert.Equal((1, 0, 1), (theatre.Seen("Warning").Count, theatre.Seen("Boss").Count, theatre.Seen("Marker").Count));

        theatre.Wait(300);
        Assert.Empty(theatre.Seen("Warning"));
        Assert.Equal("near", Assert.Single(theatre.Seen("Layers")).Get<Label>()!.Text);
        near.ForceKill();
        // The list pattern demands exactly one bar, so the step in which the bars change may show
        // none or the old one.
        Assert.True(theatre.Arena.StepsUntil(() => theatre.Seen("Layers") is [var one] && one.Get<Label>()!.Text == "far"));

        far.ReadyRemove();
        theatre.Arena.Steps(2);
        Assert.Empty(theatre.Seen("Boss"));
    }

    [Fact]
    public void SideRoomKeepsLanternsOfTheRoomBeforeIt()
    {
        const int Shrine = 30003, Hoard = 30005;
        var theatre = new Theatre(setup: BuiltLevel.Of(BattleSetup.Read("Undercroft", SampleFiles.Read, "Veteran")));
        var level = BattleMain.Instance.BattleLevel!;
        // The order matters: the side room comes second and must show the same four colours that
        // the room before it set.
        foreach (int room in new[] { Shrine, Hoard })
        {
            level.EnterRoom(level.GetSceneByID(room)!);
            Assert.Equal([Palette.Gold, Palette.Gold, Palette.Cream, Palette.Plum],
                theatre.Seen("Lamp").Where(lamp => lamp.Parent!.Active).Select(lamp => lamp.Get<Polygon>()!.Color));
        }
    }

    [Fact]
    public void NumbersKeepToTheLimitAndToTheSwitchOfTheirSide()
    {
        var theatre = new Theatre();
        var (hero, monster) = (theatre.Arena.Hero, theatre.Arena.Monster(Theatre.Barkling, 7));
        theatre.Arena.Steps();
        // The first blow exceeds this by one, so it appears as the limit with a plus sign.
        Theatre.Global.maxHurtValue = 999999;
        Ornament.Damage(hero, monster, -1_000_000);
        Ornament.AddHp(hero, hero.Avatar.m_ModelObj, 1200);
        // From here on, numbers between the hero and the monster are hidden in both directions.
        // The blow without an attacker still shows, and so do the two numbers created earlier.
        BattleQualitySetting.IsShowSelfJumpFont = false;
        Ornament.Damage(hero, monster, 1);
        Ornament.Damage(monster, hero, 2);
        Ornament.Damage(null, monster, 3);
        theatre.Arena.Steps();
        // The texts are expected in sorted order, not in the order in which they were created.
        Assert.Equal(["+1,200", "3", "999999+"], theatre.Signs());
        theatre.Wait(800);
        Assert.Empty(theatre.Signs());
    }

    [Fact]
    public void NumbersCoverNeitherEachOtherNorTheFaceOfABoss()
    {
        var theatre = new Theatre();
        var (boss, minion) = (theatre.Arena.Monster(Theatre.Warden, 8), theatre.Arena.Monster(Theatre.Barkling, 8));
        // Gives the boss time to settle before its head is used as an obstacle.
        theatre.Wait(1500);
        int most = 0;
        for (int step = 0; step < 60; step++)
        {
            Ornament.Damage(theatre.Arena.Hero, step % 2 == 0 ? boss : minion, 1000 + step);
            theatre.Arena.Steps();
            var face = theatre.Eye.WorldToScreen(boss.Avatar.m_ModelObj!.Find("Bind_Head")!.WorldPosition);
            // The face is the first area, a square of 40 pixels around the head, so the loop below
            // tests the signs against it as well as against each other.
            List<Rect> areas = [new(face.X - 20, face.Y - 20, 40, 40), .. theatre.Seen("Sign").Select(Letters)];
            most = Math.Max(most, areas.Count);
            // Each area is compared only with those before it, which covers every pair once.
            // Touching edges are allowed, as the intersection then has no width or height.
            for (int i = 0; i < areas.Count; i++)
                Assert.DoesNotContain(areas[..i], other => Rect.Intersect(other, areas[i]) is { Width: > 0, Height: > 0 });
        }
        // Guards against an empty success: the face is counted too, so more than 6 means at least
        // 6 signs at once.
        Assert.True(most > 6, $"only {most} were seen at once");

        // Digits are lower than their line.
        static Rect Letters(SceneObject sign) =>
            sign.Find("Text")!.Get<LayoutBox>()!.ScreenRect is var line ? line with { Y = line.Y + line.Height * 0.2f, Height = line.Height * 0.6f } : default;
    }

    [Fact]
    public void ArrowsPointToTheEnemiesOfTheLayerInWhichTheHeroIsNow()
    {
        var theatre = new Theatre();
        var (scene, hero) = (theatre.Arena.Scene, theatre.Arena.Hero);
        scene.SetSceneVisibleState(true);
        scene.ApplyHeroToSceneLayer(hero, LayerSceneTag.Layer1, false);
        // The monster stands far off, but in the other layer, so it gets no marker until the hero
        // follows.
        scene.ApplyHeroToSceneLayer(theatre.Arena.Monster(Theatre.Barkling, 28), LayerSceneTag.Layer2, false);
        theatre.Arena.Steps();
        Assert.Empty(theatre.Seen("Marker"));
        scene.ApplyHeroToSceneLayer(hero, LayerSceneTag.Layer2, false);
        theatre.Arena.Steps();
        Assert.Single(theatre.Seen("Marker"));
    }

    [Fact]
    public void WhatFloatsOverAUnitIsNotSeenBeforeItHasAPlace()
    {
        var theatre = new Theatre();
        var name = theatre.Arena.Monster(Theatre.Barkling, 8).GetHud<UnitNameHud>(HUD_TYPE.Name)!;
        name.SetText("Wisp");
        name.SetActive(true);
        // The name is active and has its text, but is placed only in the next step. Without this
        // check it could flash at a wrong spot.
        Assert.DoesNotContain("Wisp", theatre.Read());
        theatre.Arena.Steps();
        Assert.Contains("Wisp", theatre.Read());
    }

    [Fact]
    public void NamesOfThingsOnOneSpotStandOnEachOther()
    {
        var theatre = new Theatre();
        var spot = new SceneObject("Spot") { Position = new Vec3(7, 0, 0) };
        foreach (string thing in new[] { "Tea", "Coin", "Bell" })
        {
            var name = BattleView.Units.CreateDropHud();
            name.Create(spot);
            name.SetDropName(thing, Color.White);
        }
        theatre.Arena.Steps();
        // Only the distances to the first name are compared, so the test does not depend on where
        // the spot lies on the screen.
        float[] heights = [.. theatre.Seen("Drop").Select(name => name.Get<LayoutBox>()!.ScreenRect.Y)];
        Assert.Equal(3, heights.Length);
        float line = theatre.Seen("Drop")[0].Get<LayoutBox>()!.ScreenRect.Height;
        // With a line height of 20, the offsets must be 0, 20 and 40, each within 0.2.
        Assert.Equal([0, line, 2 * line], heights.Select(height => MathF.Round(height - heights[0], 1)), (a, b) => MathF.Abs(a - b) < 0.2f);
    }

    [Fact]
    public void TheComboEndsWithItsIntervalAndAKeyHidesEverything()
    {
        var theatre = new Theatre();
        Ornament.hudView.Combo(18);
        // The combo is checked about 100 ms before its interval ends and again about 100 ms after.
        theatre.Wait(Theatre.Global.battleComboInterval - 100);
        Assert.Contains("\"FIERCE\"", Ui.Describe(Assert.Single(theatre.Seen("Combo"))));
        theatre.Wait(200);
        Assert.Empty(theatre.Seen("Combo"));

        // The top is still seen after the step in which F2 goes down, as the second pass checks.
        // It is hidden only by the release.
        foreach (var key in new[] { Key.F2, Key.None })
        {
            Assert.NotEmpty(theatre.Seen("Top"));
            ((Watcher)MainLoop.Window!).Holds = key;
            theatre.Arena.Steps();
        }
        Assert.Empty(theatre.Seen("Top"));
    }

    [Fact]
    public void TheScriptsHearOfCooldownsAndOnceOfABoss()
    {
        // The script host is created before the theatre, so it is already there when the battle UI
        // starts.
        var scripts = new SceneObject("Application").Add<ScriptHost>();
        var theatre = new Theatre();
        var lua = scripts.OpenLua();
        // Each bridge function is replaced by one that notes its name and arguments.
        foreach (string name in new[] { "BattleViewSkillCD", "BattleViewSkillCDFinish", "HideRssItemAndInspireItem" })
            lua.DoString($"function CsharpBridge.{name}(...) note('{name}', ...) end");
        Ornament.Show();
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDEnter, 2, 3000);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDFinish);
        Ornament.ShowBossWarning(null, "Warden");
        theatre.Wait(6000);
        // The finish event leaves no note although its function is replaced too, and the boss is
        // reported once in 6 seconds.
        Assert.Equal("BattleViewSkillCD 2 3000, HideRssItemAndInspireItem", scripts.Notes());
    }

    [Fact]
    public void ViewsTakeTurnsBeneathThoseThatLieOverThem()
    {
        var files = new MemorySource { ["UI/View/Map.ui.json"] = "{}", ["UI/View/Bag.ui.json"] = "{}", ["UI/View/Meter.ui.json"] = "{}" };
        var (theatre, views) = (new Theatre(files), BattleView.Views);
        views.Show<Map>();
        views.Show<Meter>();
        views.Show<Bag>();
        // The views are listed as Map, Meter and Bag. Showing the Bag hides the Map, but not the
        // Meter, which lies in the overlay layer.
        Assert.Equal([false, true, true], Views().Select(view => view.Active));
        views.Show<Map>();
        Assert.Equal([true, true, false], Views().Select(view => view.Active));
        views.Dispose();
        // The views need to be gone only after the next step.
        theatre.Arena.Steps();
        Assert.Empty(Views());

        IEnumerable<SceneObject> Views() => theatre.Interface.Children.Where(view => view.Name is nameof(Map) or nameof(Bag) or nameof(Meter));
    }

    [Fact]
    public void AFightThatIsShownMakesLittleGarbageAndLeavesNothingBehind()
    {
        const int steps = 400;
        var theatre = new Theatre();
        var arena = theatre.Arena;
        GameLog.IsDebugLogEnable = false;
        BattleMonster[] monsters = [arena.Monster(Theatre.Warden, 8, thinks: true), arena.Monster(Theatre.Barkling, 7, thinks: true)];
        arena.Hero.SetAIToggle(true);
        // The first fight is not measured, so that one-time costs such as JIT compilation and
        // filling caches do not count.
        Fight();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Fight();
        // Dividing by 800 allows the 400 steps about 800 KB in total.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / (2 * steps), 0, 1024);
        // At least two children prove that hits were really displayed during the measurement.
        Assert.NotNull(theatre.Interface.Find("BattleUIOrnament/Top/Hits/Floating")!.Children.ElementAtOrDefault(1));

        // The transition is still running when the arena is left, so it has to be cleared away as
        // well.
        BattleView.Camera.PlayBlackScreenTransition(5000);
        arena.Leave();
        MainLoop.RunFrame(0.01);
        Assert.Empty(theatre.Interface.Children);
        Assert.Empty(RenderList.Models);
        Assert.Empty(RenderList.Effects);
        Assert.Single(RenderList.Canvases);

        void Fight()
        {
            for (int i = 0; i < steps; i++)
            {
                // Health is refilled before each step, so that nobody dies and both fights stay
                // comparable.
                arena.Hero.Attr.SetHp(int.MaxValue);
                foreach (var monster in monsters)
                    monster.Attr.SetHp(int.MaxValue);
                arena.Steps();
            }
        }
    }

    private sealed class Map : View;

    private sealed class Bag : View;

    private sealed class Meter : View
    {
        protected override void OnInit() => Layer = ViewLayer.OverLay;
    }
}
