using static Frameward.Game.Tests.Support.SkillFixture;

namespace Frameward.Game.Tests.Battle;

public class MonsterTests
{
    private const int MonsterId = 9010, HasteBuffId = 1002, BlessingBuffId = 1003, SturdyBuffId = 1005;

    private static SkillFixture CreateFixture(string fields, params (string, string)[] rows) =>
        new("", [("Monsters", $$"""{ "id": {{MonsterId}}, {{fields}}, {{MonsterFields}} }"""), .. rows]);

    private static BattleMonster CreateMonster(SkillFixture fixture, Action<LevelMonsterData> changeData, BattleUnit? master = null)
    {
        var data = new LevelMonsterData(DataManager.GetContainer<MonstersConfig>().GetData(MonsterId)!);
        changeData(data);
        return fixture.Scene.CreateMonster(data, master, new FVector3(20f, 0, 0), new FVector3(0f, 270, 0), false);
    }

    private static int[] GetBuffIds(BattleActor actor) => [.. new[] { HasteBuffId, BlessingBuffId, SturdyBuffId }.Where(actor.BuffController.IsExitIdBuff)];

    [Theory]
    [InlineData(MonsterSkillLvSource.SelfLv, 0, 90201)]
    [InlineData(MonsterSkillLvSource.SummonCreaterSkillLv, 2, 90202)]
    [InlineData(MonsterSkillLvSource.SummonCreaterSkillLv, 9, 90200)]
    [InlineData(MonsterSkillLvSource.MasterHeroSoul, 901, 90202)]
    [InlineData(MonsterSkillLvSource.MasterHeroSoul, 902, 0)]
    public void SkillLevelComesFromConfiguredSource(MonsterSkillLvSource source, int levelOrLink, int expected)
    {
        var fixture = CreateFixture($$""" "attackSkillID": {{SkillId}}, "skillIDs": [{{SkillId}}, 90200, 4] """,
            ("Skills", string.Join(',',
            Enumerable.Range(0, 3).Select(n => $$"""{ "id": {{90200 + n}}, "initialId": 90200, "level": {{n}}, "skillActon": "Staged" }"""))),
            ("SoulLinks", """{ "id": 901, "skill": 90200, "level": 2 }"""));
        var monster = CreateMonster(fixture,
            data => (data.SkillLvSource, data.SkillLv, data.m_VorelSoulLinks) = (source, levelOrLink, [new() { Config = levelOrLink }]));
        Assert.Equal(expected == 0 ? [SkillId] : [SkillId, expected], monster.GetSkillIds());
    }

    [Fact]
    public void AgentCanUseUpgradedBasicAttack()
    {
        var fixture = CreateFixture(""" "attackSkillID": 90200 """, ("Skills", string.Join(',',
            Enumerable.Range(0, 2)
                .Select(n => $$"""{ "id": {{90200 + n}}, "initialId": 90200, "level": {{n}}, "skillActon": "Staged", "preConditions": [1] }"""))));
        var agent = new SceneObject("Mind").Add<MainAgent>();
        agent.Bind(CreateMonster(fixture, data => data.SkillLvSource = MonsterSkillLvSource.SelfLv), "default");
        Assert.True(agent.Condition_IsCanUseSkill(0, false));
    }

    [Fact]
    public void ReplacedSkillIsStillFoundByOriginalId()
    {
        const int replacementSkillId = 30100;
        var monster = CreateMonster(CreateFixture($""" "attackSkillID": {SkillId}, "skillIDs": [{replacementSkillId}] """,
            ("JobSkills", """{ "skillId": 30100, "skillMaxLv": 1 }""")), _ => { });
        monster.ChangeSkillRealId(SkillId, replacementSkillId, out _);
        monster.GetSkill(replacementSkillId)!.StartCoolDown(); // the first skill now also has this id
        Assert.Equal((replacementSkillId, SkillId), (monster.GetSkill(SkillId)!.RealSkillId, monster.GetCanFreeComboSkillSlotId(false)));
    }

    [Fact]
    public void RevivedMonsterHasInitialBuffsAndFullHp()
    {
        var fixture = CreateFixture($$""" "camp": 1, "bornBuffs": [{{HasteBuffId}}], "deadRemoveTime": 500 """);
        ClientPlayer.BattleLevelInfo!.LevelInfo.MonsterHpFactor = 500;
        var monster = CreateMonster(fixture, data => (data.m_BornBuffArray, data.m_WordsBuff) = ([BlessingBuffId], [SturdyBuffId, 4]));
        Assert.Equal(150_000, monster.Attr.HP);
        Assert.Equal([HasteBuffId, BlessingBuffId, SturdyBuffId], GetBuffIds(monster));

        monster.ForceKill();
        fixture.Arena.RunStepsUntil(() => monster.monsterData.IsWaveClean);
        monster.Rebirth();
        fixture.Arena.RunSteps(30);
        Assert.Equal((true, 150_000), (monster.IsAlive(), monster.Attr.HP));
        Assert.Equal([HasteBuffId, BlessingBuffId, SturdyBuffId], GetBuffIds(monster));
        Assert.Empty(fixture.Arena.Errors);
    }

    [Theory]
    [InlineData(MONSTER_TYPE.Common, 1, new[] { SturdyBuffId })]
    [InlineData(MONSTER_TYPE.Elite, 1, new[] { BlessingBuffId, SturdyBuffId })]
    [InlineData(MONSTER_TYPE.Boss, 1, new[] { HasteBuffId })]
    [InlineData(MONSTER_TYPE.Elite, 0, new int[0])]
    public void ServerBuffsForEnemiesDependOnMonsterType(MONSTER_TYPE type, int camp, int[] expected)
    {
        var fixture = CreateFixture($$""" "type": {{(int)type}}, "camp": {{camp}} """);
        var level = BattleMain.Instance.BattleLevel!;
        level.ServerBossBuffList.Add(HasteBuffId);
        level.ServerEliteMonsterBuffList.Add(BlessingBuffId);
        level.ServerAllMonsterBuffList.Add(SturdyBuffId);
        Assert.Equal(expected, GetBuffIds(fixture.Arena.CreateMonster(MonsterId, 20)));
    }

    [Theory]
    [InlineData(MONSTER_TYPE.Common, 0, 0)]
    [InlineData(MONSTER_TYPE.Common, 1500, 47)]
    [InlineData(MONSTER_TYPE.Common, -1, 100)]
    [InlineData(MONSTER_TYPE.Boss, 0, 100)]
    public void DeadMonsterIsRemovedAfterConfiguredTime(MONSTER_TYPE type, int removeTime, int steps)
    {
        var fixture = CreateFixture($$""" "type": {{(int)type}}, "camp": 1, "deadRemoveTime": {{removeTime}} """);
        var monster = fixture.Arena.CreateMonster(MonsterId, 20);
        monster.ForceKill();
        Assert.True(monster.monsterData.isDead);
        Assert.True(fixture.Arena.RunStepsUntil(() => monster.monsterData.IsWaveClean));
        int before = fixture.Arena.StepCount;
        fixture.Arena.RunStepsUntil(() => !monster.IsExist(), 100);
        Assert.Equal(steps, fixture.Arena.StepCount - before);
    }

    [Fact]
    public void MonsterOfUnlimitedSpawnPointNeverCountsAsDead()
    {
        var monster = CreateMonster(CreateFixture(""" "camp": 1 """), data => data.IsLoop = true);
        monster.Dead(true);
        Assert.Equal((true, false), (monster.IsDead(), monster.monsterData.isDead));
    }

    [Fact]
    public void IdleMonsterCanPlayEachIdleAnimation()
    {
        var monster = new Arena().CreateMonster(1001, 20);
        Assert.Equal(["humanoid/idle", "humanoid/idle2"], Enumerable.Range(0, 100).Select(_ => monster.GetBaseAnimClipName("action_idle")).Distinct().Order());
    }

    [Fact]
    public void EnemiesDieWithLastBoss()
    {
        var fixture = CreateFixture(""" "type": 3, "camp": 1 """);
        var minion = fixture.CreateDummy(15);
        foreach (var boss in new[] { fixture.Arena.CreateMonster(MonsterId, 20), fixture.Arena.CreateMonster(MonsterId, 22) })
        {
            Assert.True(minion.IsAlive());
            boss.ForceKill();
            fixture.Arena.RunStepsUntil(() => boss.monsterData.IsWaveClean);
        }
        Assert.Equal((false, true), (minion.IsAlive(), fixture.Caster.IsAlive()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RemovedMonsterCountsAsDeadUnlessWaveLoops(bool isLoop)
    {
        var fixture = CreateFixture(""" "camp": 1 """);
        var monster = CreateMonster(fixture, data => data.IsLoop = isLoop);
        fixture.Scene.RemoveRoomObjs(false);
        Assert.Equal((!isLoop, !isLoop), (monster.monsterData.isDead, monster.monsterData.IsWaveClean));
    }

    [Fact]
    public void MonsterInheritsOwnerTeamAndLayer()
    {
        var fixture = CreateFixture(""" "camp": 1 """);
        fixture.Caster.BattleUnitSceneTagData.tag = LayerSceneTag.Layer2;
        var monster = CreateMonster(fixture, _ => { }, fixture.Caster);
        Assert.Equal((UNIT_CAMP.Hero, LayerSceneTag.Layer2, fixture.Caster.EntityIndex), (monster.Camp, monster.GetSceneTag(), monster.MasterId));
    }

    [Fact]
    public void ThreatListIsSortedAscendingAndExcludesDeadActors()
    {
        var fixture = new SkillFixture();
        BattleMonster hater = fixture.Caster, first = fixture.CreateDummy(15), second = fixture.CreateDummy(16), third = fixture.CreateDummy(17),
            dead = fixture.CreateDummy(18);
        Assert.Null(hater.GetHatredBySortIndex(1));
        foreach (var (actor, thousandths) in new[] { (dead, 1000), (first, 5900), (second, 5000), (third, 5000), (first, 1000) })
            hater.AddHatred(actor, new FFactor(thousandths));
        dead.ForceKill();
        Assert.Equal([second, second, third, first, first], new[] { 0, 1, 2, 3, 9 }.Select(hater.GetHatredBySortIndex));
        Assert.Equal(3, hater.HatredsDictionary.Count);
    }

    [Theory]
    [InlineData(false, DummyId)]
    [InlineData(true, CasterId)]
    public void TemporaryAppearanceRevertsToPreviousOrOriginal(bool isRestoreToSource, int expected)
    {
        var fixture = CreateFixture(""" "camp": 1 """);
        var monster = fixture.Caster;
        monster.ChangeDisplay(DummyId, 0, false);
        Assert.False(monster.ChangeDisplay(DummyId) || monster.ChangeDisplay(4));
        monster.ChangeDisplay(MonsterId, 300, isRestoreToSource);
        fixture.Arena.RunSteps(9);
        Assert.Equal(MonsterId, monster.m_CurDisplayId);
        fixture.Arena.RunSteps();
        Assert.Equal(expected, monster.m_CurDisplayId);
    }

    [Theory]
    [InlineData(200, 400, DummyId)]
    [InlineData(400, 200, MonsterId)]
    public void OriginalAppearanceReturnsAfterOverlappingChanges(int first, int second, int between)
    {
        var fixture = CreateFixture(""" "camp": 1 """);
        var monster = fixture.Caster;
        monster.ChangeDisplay(MonsterId, first, false);
        monster.ChangeDisplay(DummyId, second, false);
        fixture.Arena.RunSteps(9);
        Assert.Equal(between, monster.m_CurDisplayId);
        fixture.Arena.RunSteps(9);
        Assert.Equal(CasterId, monster.m_CurDisplayId);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(600, false)]
    public void TemporaryAppearanceCanBeExtendedOrMadePermanent(int duration, bool isRestoreToSource)
    {
        var fixture = CreateFixture(""" "camp": 1 """);
        fixture.Caster.ChangeDisplay(DummyId, 300, isRestoreToSource);
        fixture.Caster.ChangeDisplay(DummyId, duration, false);
        fixture.Arena.RunSteps(15);
        Assert.Equal(DummyId, fixture.Caster.m_CurDisplayId);
    }

    [Theory]
    [InlineData(""" "type": 1, "camp": 1 """, "", "auto")]
    [InlineData(""" "type": 1, "camp": 1, "isAlwaysOnHp": true """, "", "shown")]
    [InlineData(""" "type": 2, "camp": 1 """, "elite(UI_SkillLeanText159. Gnat)", "stays")]
    [InlineData(""" "type": 3, "camp": 1, "word": 901 """, "word(UI_SkillLeanText159. OldGnat)", "stays")]
    [InlineData(""" "type": 1, "camp": 0 """, "friend(UI_SkillLeanText159. Gnat)", "shown 2")]
    [InlineData(""" "type": 3, "camp": 0, "isHidehud": true """, "", "never")]
    [InlineData(""" "type": 5, "camp": 0 """, "", "never")]
    public void NameAndHpBarDependOnMonsterType(string fields, string name, string bar)
    {
        var fixture = CreateFixture(fields + """, "name": "Gnat" """, ("BattlePrewords", """{ "id": 901, "name": "Old", "color": "word({0})" }"""));
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.eliteNameColor, global.friendlyNameColor) = ("elite({0})", "friend({0})");
        var emptyView = new NoBattleView();
        BattleView.Install(emptyView, emptyView, emptyView, emptyView, new FakeUnitViews());
        var monster = CreateMonster(fixture, data => data.ShowLevel = 9);
        Assert.Equal((name, bar), (monster.GetHud<FakeNameHud>(HUD_TYPE.Name)!.ToString(), monster.GetHud<FakeHpHud>(HUD_TYPE.HP)!.ToString()));
    }

    [Fact]
    public void NameKeepsAllyColorWhenLevelChanges()
    {
        var fixture = CreateFixture(""" "type": 3, "camp": 0, "word": 901, "name": "Gnat" """,
            ("BattlePrewords", """{ "id": 901, "name": "Old", "color": "word({0})" }"""));
        DataManager.GetContainer<BattleGlobalsConfig>().Global.friendlyNameColor = "friend({0})";
        var emptyView = new NoBattleView();
        BattleView.Install(emptyView, emptyView, emptyView, emptyView, new FakeUnitViews());
        var monster = CreateMonster(fixture, _ => { });
        monster.UpdateCamp();
        monster.ResetLevel(8);
        Assert.Equal("friend(UI_SkillLeanText158. OldGnat)", monster.GetHud<FakeNameHud>(HUD_TYPE.Name)!.ToString());
    }

    [Fact]
    public void ClipsMatchCurrentAppearance()
    {
        const int BarklingId = 1001, WardenId = 1101;
        var monster = new Arena().CreateMonster(BarklingId, 9);
        monster.ChangeDisplay(WardenId);
        Assert.Equal(DataManager.GetContainer<MonstersConfig>().GetData(WardenId)!.aniClipPath, monster.GetBaseAnimClipPath());
    }

    private sealed class FakeUnitViews : IUnitViews
    {
        public UnitHud? CreateHud(UnitHudManager manager, HUD_TYPE type) =>
            type switch { HUD_TYPE.Name => new FakeNameHud(), HUD_TYPE.HP => new FakeHpHud(), _ => null };
    }

    private sealed class FakeNameHud() : UnitNameHud(new SceneObject("Name") { Active = false })
    {
        private string? _text;

        public override void SetText(string? text) => _text = text;
        public override void SetColor(float r, float g, float b, float a) { }
        public override string ToString() => IsActive ? _text! : "";
    }

    private sealed class FakeHpHud() : UnitHpHud(new SceneObject("HP") { Active = false })
    {
        private string _color = "";

        public override void SetColor(int color) => _color = " " + color;
        public override string ToString() => (!m_CanShow ? "never" : m_IsAutoHide ? "auto" : IsActive ? "shown" : "stays") + _color;
    }
}
