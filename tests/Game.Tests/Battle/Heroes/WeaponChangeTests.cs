using Frameward.Game.Tests.Battle.Slots;
using static Frameward.Game.Tests.Battle.Slots.SkillSlotTestBattle;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Tests which weapon is displayed while skills change it temporarily.</summary>
public class WeaponChangeTests
{
    private const int SwordId = 1, SpearId = 2, DawnbladeId = 11, ClubId = 101, PikeId = 102, CleaverId = 103;

    /// <summary>The second of three temporary weapons expires first, the first one last.</summary>
    private const string OverlappingChanges = """
        { "type": "AvatarChange", "configId": 11, "startFrame": 1, "endFrame": 2, "isUseTime": true, "durationTime": 1600 },
        { "type": "AvatarChange", "configId": 101, "startFrame": 3, "endFrame": 4, "isUseTime": true, "durationTime": 320 },
        { "type": "AvatarChange", "configId": 102, "startFrame": 5, "endFrame": 6, "isUseTime": true, "durationTime": 960 }
        """;

    private readonly WeaponRecorder _recorder = new();

    public WeaponChangeTests()
    {
        var noView = new NoBattleView();
        BattleView.Install(noView, noView, noView, noView, _recorder);
    }

    [Theory]
    [InlineData(true, SwordId)]
    [InlineData(false, CleaverId)]
    public void NewestRunningWeaponChangeIsDisplayed(bool isHero, int wornWeapon)
    {
        if (isHero)
        {
            var battle = new SkillSlotTestBattle().AddSkill(A, "", OverlappingChanges).Start([A]);
            _recorder.Start(battle.Hero);
            battle.TapSlot();
            battle.Arena.RunSteps(80);
        }
        else
        {
            var arena = new Arena(new ArenaSetup { Files = SkillFixture.CreateFiles(OverlappingChanges) });
            DataManager.GetContainer<MonstersConfig>().GetData(SkillFixture.CasterId)!.weaponLocator = CleaverId;
            var fixture = new SkillFixture(arena);
            _recorder.Start(fixture.Caster);
            fixture.CastSkill(steps: 80);
        }
        Assert.Equal([DawnbladeId, ClubId, PikeId, DawnbladeId, wornWeapon], _recorder.Weapons);
    }

    [Theory]
    [InlineData("")]
    [InlineData(""", "isUseTime": true, "durationTime": 96 """)]
    public void EachCastSwitchesToWeaponOfSkill(string fields)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "weaponShapeTypeIds": [{ "jobId": 1, "typeId": 2 }] """,
            $$"""{ "type": "AvatarChange", "configId": 11, "startFrame": 3, "endFrame": 6{{fields}} }""").Start([A]);
        _recorder.Start(battle.Hero);
        for (int cast = 0; cast < 2; cast++)
        {
            battle.TapSlot();
            battle.Arena.RunSteps(40);
        }
        Assert.Equal([SpearId, DawnbladeId, SwordId, SpearId, DawnbladeId, SwordId], _recorder.Weapons);
    }

    /// <summary>The change is still running when the next skill starts.</summary>
    [Fact]
    public void EndOfWeaponChangeDoesNotReplaceWeaponOfNextSkill()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "comboPreDetectTime": 99, "comboAftDetectTime": 300 """,
            """{ "type": "AvatarChange", "configId": 11, "startFrame": 3, "endFrame": 23 }""")
            .AddSkill(B, """ "weaponShapeTypeIds": [{ "jobId": 1, "typeId": 2 }] """).Start([A, B]);
        _recorder.Start(battle.Hero);
        battle.TapSlot();
        battle.StepToFrame(21);
        battle.TapSlot();
        Assert.True(battle.Arena.RunStepsUntil(() => battle.CurrentTimelineName == $"{B}", 5));
        Assert.Equal(SpearId, _recorder.Weapons[^1]);
    }

    /// <summary>Records the weapons of one unit, without repetitions.</summary>
    private sealed class WeaponRecorder : IUnitViews
    {
        private readonly Dictionary<UnitAvatar, Model> _models = [];

        public List<int> Weapons { get; private set; } = [];

        public void Start(BattleUnit unit) => Weapons = _models[unit.Avatar].Weapons = [];
        public IUnitModel CreateModel(UnitAvatar avatar) => _models[avatar] = new Model(new SceneObject("Model", avatar.m_RootTransform));

        private sealed record Model(SceneObject ModelObj) : IUnitModel
        {
            public List<int> Weapons { get; set; } = [];

            public void RefreshWeapon(int equipId, int weaponLocate, int strengLv, int growthLv)
            {
                if (Weapons.LastOrDefault() != equipId)
                    Weapons.Add(equipId);
            }
        }
    }
}
