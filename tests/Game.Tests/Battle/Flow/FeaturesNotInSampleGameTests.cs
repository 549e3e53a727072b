using Netprotocol;

namespace Frameward.Game.Tests.Battle.Flow;

/// <summary>Tests features that no level of the sample game uses, such as shapeshifting and looping outdoor scenery.</summary>
public sealed class FeaturesNotInSampleGameTests
{
    [Fact]
    public void OutdoorScenerySectionsLoopWithoutGap()
    {
        var section = new SceneObject("Section") { Position = new Vec3(10, 1, 2), IsStatic = true };
        _ = new SceneObject("Tree", section) { IsStatic = true };
        var outdoor = new BattleOutdoorManager { m_HangupOffset = 7 };
        outdoor.InitMidScene(null, 20);
        Assert.False(outdoor.IsMidSceneInit());
        outdoor.InitMidScene(section, 20);
        var copies = World.Roots.Where(root => root != section && root.Name.StartsWith("Section")).ToArray();
        Assert.DoesNotContain(copies, copy => copy.IsStatic || copy.Children[0].IsStatic);

        foreach (var (first, second) in new[] { (3, 23), (-4, 16), (29, 9), (22, 2) })
        {
            outdoor.MidSceneMove();
            Assert.Equal([new Vec3(first, 1, 2), new Vec3(second, 1, 2)], copies.Select(copy => copy.WorldPosition));
        }
    }

    [Fact]
    public void OnlyAvatarsOfPlayersInNextFightAreKept()
    {
        var arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Lamplighter"] });
        var (stays, goes) = (arena.GetHero(0), arena.GetHero(1));
        var (role, kept, lost) = (stays.GetRoleId(), stays.Avatar, goes.Avatar);
        var outdoor = new BattleOutdoorManager();
        outdoor.SetNextFightPlayers([new BattlePlayerInfo { RoleBaseInfo = new() { RoleId = role } }]);
        outdoor.RemoveOldHeros();

        Assert.Empty(arena.Scene.GetAllHeros());
        Assert.Same(kept, outdoor.GetCacheRoleAvatar(role));
        Assert.True(kept.m_RootTransform is { IsValid: true } && lost.m_RootTransform == null);
        outdoor.ResetOutdoor();
        Assert.False(outdoor.HasCacheRoleAvatar(role));
    }

    [Fact]
    public void DecorativeMonsterFliesAwayWhenHeroIsNear()
    {
        var arena = new Arena();
        var monster = new FastHangupMonster();
        monster.SetScene(arena.Scene);
        monster.Create(1001);
        var (hero, root) = (arena.Hero.GetPosition(), monster.Avatar.m_RootTransform!);
        monster.SetPosition(hero + new FVector3(30000, 0, 0), true);
        monster.UpdateLogic(Arena.StepMs);
        Assert.False(monster.isUp);

        monster.SetPosition(hero + new FVector3(29999, 0, 0), true);
        var start = root.Position;
        float highest = 0;
        for (int frame = 0; frame < 70; frame++)
        {
            monster.UpdateLogic(Arena.StepMs);
            MainLoop.RunFrame(Arena.StepMs / 1000.0);
            highest = Math.Max(highest, root.Position.Y);
        }
        Assert.InRange(highest, 2.9f, 5);
        Assert.Equal((4, 0), (Math.Round(root.Position.X - start.X, 3), Math.Round(root.Position.Y, 3)));
        monster.Dispose();
        Assert.False(root.IsValid);
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void MonsterAiIsDisabledWhenDriverTakesControl()
    {
        var arena = new Arena();
        var monster = arena.CreateMonster(1005, 12, isAiEnabled: true);
        var driver = new BattleCollectMonsterDriver(monster);
        Assert.True(arena.RunStepsUntil(() => driver.IsStarted));
        var place = monster.GetPosition();
        arena.RunSteps(60);
        Assert.Equal(place, monster.GetPosition());
        Assert.Equal([30500, 30510], driver.MonsterSkillIds.Order());
    }

    [Theory]
    [InlineData("'10301,10201#0#10401'", "1:10301,10201 2: 3:10401 0:10101,10111,10121 80:10601")]
    [InlineData("'10301#x'", null)]
    [InlineData("nil", null)]
    public void ChangingOfflineSkillSetKeepsAttackAndDodge(string text, string? combos)
    {
        var host = new LuaTestBattle(new ArenaSetup { ModifyBattleInfo = info => info.PlayerList[0].Combos.Last().SlotId = 80 });
        var player = host.Arena.Hero.PlayerData!;
        string FormatCombos() =>
            string.Join(' ', player.ComboSkills.Select(combo => $"{combo.SoltId}:{string.Join(',', combo.Skills!.Select(skill => skill.ConfigId))}"));
        string before = FormatCombos();
        host.Lua.DoString($"LuaSkillManager = {{ tempSkillString = {text} }}");
        OfflineBattle.InitOfflineEliteSkills(JobId: 1);
        Assert.Equal(before, FormatCombos());

        for (int i = 0; i < 4; i++)
            OfflineBattle.InitOfflineEliteSkills(isChange: true);
        Assert.Equal((1, combos ?? before), (OfflineBattle.skillGroupIndex, FormatCombos()));
        Assert.Equal(combos == null, host.Arena.Errors.Count > 0);
    }

    [Fact]
    public void ShapeShiftConsumesSouls()
    {
        var hero = new Arena().Hero;
        List<int> shiftEvents = [];
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaShapeShiftIn, (_, args) => shiftEvents.Add(args[0].Int));
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaShapeShiftOut, (_, args) => shiftEvents.Add(-args[0].Int));
        var shift = new ShapeShiftControl(hero)
        {
            m_ConfigData = new() { monsterId = 1005, maxSoul = 20 },
            m_ShiftMonsterConfig = DataManager.GetContainer<MonstersConfig>().GetData(1005),
            m_CurMonsterSoul = 20,
            m_ConsumeSoulPs = 3,
        };
        shift.ToggleShapeShift(7, 1, 0);
        shift.AddMonsterSoul(5); // ignored, because the hero has not transformed yet
        hero.StateController.SetState(UNIT_S_STATE.ShapeShift, clear: false);
        shift.OnEnterShapeShiftFinished();
        Assert.False(shift.CanPickSoul());

        for (int i = 0; i < 6; i++)
            shift.UpdateLogic(500);
        Assert.Equal((11, 14, 3), (shift.m_CurMonsterSoul, shift.m_LastSyncSoulNum, shift.m_LeftShiftTime));
        shift.UpdateShapeShiftCard(8, 1, 99);
        shift.UpdateShapeShiftCard(7, 1, 16);
        Assert.Equal(13, shift.m_CurMonsterSoul);
        for (int i = 0; i < 5; i++)
            shift.UpdateLogic(1000);
        Assert.Equal((0, "humanoid/ready", ""), (shift.m_CurMonsterSoul, shift.GetBaseAnimClipName("action_idle"), shift.GetBaseAnimClipName("action_hurt")));

        shift.ForceRestore();
        shift.ForceRestore();
        Assert.Equal([1005, -1005], shiftEvents);
        Assert.False(shift.m_IsShifting);
    }
}
