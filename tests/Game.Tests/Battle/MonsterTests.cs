using static Frameward.Game.Tests.Support.CasterStage;

namespace Frameward.Game.Tests.Battle;

public class MonsterTests
{
    private const int Own = 9010, Haste = 1002, Blessing = 1003, Sturdy = 1005;

    private static CasterStage With(string fields, params (string, string)[] rows) =>
        new("", [("Monsters", $$"""{ "id": {{Own}}, {{fields}}, {{Body}} }"""), .. rows]);

    private static BattleMonster Create(CasterStage stage, Action<LevelMonsterData> describe, BattleUnit? master = null)
    {
        var data = new LevelMonsterData(DataManager.GetContainer<MonstersConfig>().GetData(Own)!);
        describe(data);
        return stage.Scene.CreateMonster(data, master, new FVector3(20f, 0, 0), new FVector3(0f, 270, 0), false);
    }

    private static int[] Buffs(BattleActor actor) => [.. new[] { Haste, Blessing, Sturdy }.Where(actor.BuffController.IsExitIdBuff)];

    [Theory]
    [InlineData(MonsterSkillLvSource.SelfLv, 0, 90201)]
    [InlineData(MonsterSkillLvSource.SummonCreaterSkillLv, 2, 90202)]
    [InlineData(MonsterSkillLvSource.SummonCreaterSkillLv, 9, 90200)]
    [InlineData(MonsterSkillLvSource.MasterHeroSoul, 901, 90202)]
    [InlineData(MonsterSkillLvSource.MasterHeroSoul, 902, 0)]
    public void ASkillWithoutALevelTakesOneFromItsSource(MonsterSkillLvSource source, int levelOrLink, int expected)
    {
        var stage = With($$""" "attackSkillID": {{Skill}}, "skillIDs": [{{Skill}}, 90200, 4] """,
            ("Skills", string.Join(',',
            Enumerable.Range(0, 3).Select(n => $$"""{ "id": {{90200 + n}}, "initialId": 90200, "level": {{n}}, "skillActon": "Staged" }"""))),
            ("SoulLinks", """{ "id": 901, "skill": 90200, "level": 2 }"""));
        var monster = Create(stage,
            data => (data.SkillLvSource, data.SkillLv, data.m_VorelSoulLinks) = (source, levelOrLink, [new() { Config = levelOrLink }]));
        Assert.Equal(expected == 0 ? [Skill] : [Skill, expected], monster.GetSkillIds());
    }

    [Fact]
    public void AMindFindsABasicAttackThatHasLevels()
    {
        var stage = With(""" "attackSkillID": 90200 """, ("Skills", string.Join(',',
            Enumerable.Range(0, 2).Select(n => $$"""{ "id": {{90200 + n}}, "initialId": 90200, "level": {{n}}, "skillActon": "Staged", "preConditions": [1] }"""))));
        var agent = new SceneObject("Mind").Add<MainAgent>();
        agent.Bind(Create(stage, data => data.SkillLvSource = MonsterSkillLvSource.SelfLv), "default");
        Assert.True(agent.Condition_IsCanUseSkill(0, false));
    }

    [Fact]
    public void AMindCastsWhatASkillHasBecome()
    {
        const int Other = 30100;
        var monster = Create(With($""" "attackSkillID": {Skill}, "skillIDs": [{Other}] """, ("JobSkills", """{ "skillId": 30100, "skillMaxLv": 1 }""")), _ => { });
        monster.ChangeSkillRealId(Skill, Other, out _);
        monster.GetSkill(Other)!.StartCoolDown(); // known by the id that the first skill has now
        Assert.Equal((Other, Skill), (monster.GetSkill(Skill)!.RealSkillId, monster.GetCanFreeComboSkillSlotId(false)));
    }

    [Fact]
    public void TheLevelStrengthensAMonsterWhichBeginsEveryLifeWithItsBuffsAndFullHp()
    {
        var stage = With($$""" "camp": 1, "bornBuffs": [{{Haste}}], "deadRemoveTime": 500 """);
        ClientPlayer.BattleLevelInfo!.LevelInfo.MonsterHpFactor = 500;
        var monster = Create(stage, data => (data.m_BornBuffArray, data.m_WordsBuff) = ([Blessing], [Sturdy, 4]));
        Assert.Equal(150_000, monster.Attr.HP);
        Assert.Equal([Haste, Blessing, Sturdy], Buffs(monster));

        monster.ForceKill();
        stage.Arena.StepsUntil(() => monster.monsterData.IsWaveClean);
        monster.Rebirth();
        stage.Arena.Steps(30);
        Assert.Equal((true, 150_000), (monster.IsAlive(), monster.Attr.HP));
        Assert.Equal([Haste, Blessing, Sturdy], Buffs(monster));
        Assert.Empty(stage.Arena.Errors);
    }

    [Theory]
    [InlineData(MONSTER_TYPE.Common, 1, new[] { Sturdy })]
    [InlineData(MONSTER_TYPE.Elite, 1, new[] { Blessing, Sturdy })]
    [InlineData(MONSTER_TYPE.Boss, 1, new[] { Haste })]
    [InlineData(MONSTER_TYPE.Elite, 0, new int[0])]
    public void TheServersBuffsGoToThePartysEnemiesByTheirKind(MONSTER_TYPE type, int camp, int[] expected)
    {
        var stage = With($$""" "type": {{(int)type}}, "camp": {{camp}} """);
        var level = BattleMain.Instance.BattleLevel!;
        level.ServerBossBuffList.Add(Haste);
        level.ServerEliteMonsterBuffList.Add(Blessing);
        level.ServerAllMonsterBuffList.Add(Sturdy);
        Assert.Equal(expected, Buffs(stage.Arena.Monster(Own, 20)));
    }

    [Theory]
    [InlineData(MONSTER_TYPE.Common, 0, 0)]
    [InlineData(MONSTER_TYPE.Common, 1500, 47)]
    [InlineData(MONSTER_TYPE.Common, -1, 100)]
    [InlineData(MONSTER_TYPE.Boss, 0, 100)]
    public void ABodyStaysAsLongAsItsRowSays(MONSTER_TYPE type, int removeTime, int steps)
    {
        var stage = With($$""" "type": {{(int)type}}, "camp": 1, "deadRemoveTime": {{removeTime}} """);
        var monster = stage.Arena.Monster(Own, 20);
        monster.ForceKill();
        Assert.True(monster.monsterData.isDead);
        Assert.True(stage.Arena.StepsUntil(() => monster.monsterData.IsWaveClean));
        int before = stage.Arena.StepsRun;
        stage.Arena.StepsUntil(() => !monster.IsExist(), 100);
        Assert.Equal(steps, stage.Arena.StepsRun - before);
    }

    [Fact]
    public void TheEnemiesFallWithTheLastBoss()
    {
        var stage = With(""" "type": 3, "camp": 1 """);
        var minion = stage.Dummy(15);
        foreach (var boss in new[] { stage.Arena.Monster(Own, 20), stage.Arena.Monster(Own, 22) })
        {
            Assert.True(minion.IsAlive());
            boss.ForceKill();
            stage.Arena.StepsUntil(() => boss.monsterData.IsWaveClean);
        }
        Assert.Equal((false, true), (minion.IsAlive(), stage.Caster.IsAlive()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMonsterThatIsLeftBehindFreesItsWaveUnlessThatIsUnlimited(bool isLoop)
    {
        var stage = With(""" "camp": 1 """);
        var monster = Create(stage, data => data.IsLoop = isLoop);
        stage.Scene.RemoveRoomObjs(false);
        Assert.Equal((!isLoop, !isLoop), (monster.monsterData.isDead, monster.monsterData.IsWaveClean));
    }

    [Fact]
    public void AMonsterTakesItsMastersCampAndLayer()
    {
        var stage = With(""" "camp": 1 """);
        stage.Caster.BattleUnitSceneTagData.tag = LayerSceneTag.Layer2;
        var monster = Create(stage, _ => { }, stage.Caster);
        Assert.Equal((UNIT_CAMP.Hero, LayerSceneTag.Layer2, stage.Caster.EntityIndex), (monster.Camp, monster.GetSceneTag(), monster.MasterId));
    }

    [Fact]
    public void HatredRanksTheLivingFromTheLeastHated()
    {
        var stage = new CasterStage();
        BattleMonster hater = stage.Caster, first = stage.Dummy(15), second = stage.Dummy(16), third = stage.Dummy(17), dead = stage.Dummy(18);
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
    public void ABorrowedLookGoesBackToTheOneBeforeOrToTheMonstersOwn(bool isRestoreToSource, int expected)
    {
        var stage = With(""" "camp": 1 """);
        var monster = stage.Caster;
        monster.ChangeDisplay(DummyId, 0, false);
        Assert.False(monster.ChangeDisplay(DummyId) || monster.ChangeDisplay(4));
        monster.ChangeDisplay(Own, 300, isRestoreToSource);
        stage.Arena.Steps(9);
        Assert.Equal(Own, monster.m_CurDisplayId);
        stage.Arena.Steps();
        Assert.Equal(expected, monster.m_CurDisplayId);
    }

    [Theory]
    [InlineData(200, 400, DummyId)]
    [InlineData(400, 200, Own)]
    public void BorrowedLooksThatOverlapEndWithTheMonstersOwn(int first, int second, int between)
    {
        var stage = With(""" "camp": 1 """);
        var monster = stage.Caster;
        monster.ChangeDisplay(Own, first, false);
        monster.ChangeDisplay(DummyId, second, false);
        stage.Arena.Steps(9);
        Assert.Equal(between, monster.m_CurDisplayId);
        stage.Arena.Steps(9);
        Assert.Equal(CasterId, monster.m_CurDisplayId);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(600, false)]
    public void ABorrowedLookCanBeTakenForGoodOrForLonger(int duration, bool isRestoreToSource)
    {
        var stage = With(""" "camp": 1 """);
        stage.Caster.ChangeDisplay(DummyId, 300, isRestoreToSource);
        stage.Caster.ChangeDisplay(DummyId, duration, false);
        stage.Arena.Steps(15);
        Assert.Equal(DummyId, stage.Caster.m_CurDisplayId);
    }

    [Theory]
    [InlineData(""" "type": 1, "camp": 1 """, "", "auto")]
    [InlineData(""" "type": 1, "camp": 1, "isAlwaysOnHp": true """, "", "shown")]
    [InlineData(""" "type": 2, "camp": 1 """, "elite(UI_SkillLeanText159. Gnat)", "stays")]
    [InlineData(""" "type": 3, "camp": 1, "word": 901 """, "word(UI_SkillLeanText159. OldGnat)", "stays")]
    [InlineData(""" "type": 1, "camp": 0 """, "friend(UI_SkillLeanText159. Gnat)", "shown 2")]
    [InlineData(""" "type": 3, "camp": 0, "isHidehud": true """, "", "never")]
    [InlineData(""" "type": 5, "camp": 0 """, "", "never")]
    public void NameAndHpBarTellWhatKindOfMonsterItIs(string fields, string name, string bar)
    {
        var stage = With(fields + """, "name": "Gnat" """, ("BattlePrewords", """{ "id": 901, "name": "Old", "color": "word({0})" }"""));
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.eliteNameColor, global.friendlyNameColor) = ("elite({0})", "friend({0})");
        var nobody = new NoBattleView();
        BattleView.Install(nobody, nobody, nobody, nobody, new Huds());
        var monster = Create(stage, data => data.ShowLevel = 9);
        Assert.Equal((name, bar), (monster.GetHud<NameHud>(HUD_TYPE.Name)!.ToString(), monster.GetHud<HpHud>(HUD_TYPE.HP)!.ToString()));
    }

    private sealed class Huds : IUnitViews
    {
        public UnitHud? CreateHud(UnitHudManager manager, HUD_TYPE type) =>
            type switch { HUD_TYPE.Name => new NameHud(), HUD_TYPE.HP => new HpHud(), _ => null };
    }

    private sealed class NameHud() : UnitNameHud(new SceneObject("Name") { Active = false })
    {
        private string? _text;

        public override void SetText(string? text) => _text = text;
        public override void SetColor(float r, float g, float b, float a) { }
        public override string ToString() => IsActive ? _text! : "";
    }

    private sealed class HpHud() : UnitHpHud(new SceneObject("HP") { Active = false })
    {
        private string _color = "";

        public override void SetColor(int color) => _color = " " + color;
        public override string ToString() => (!m_CanShow ? "never" : m_IsAutoHide ? "auto" : IsActive ? "shown" : "stays") + _color;
    }
}
