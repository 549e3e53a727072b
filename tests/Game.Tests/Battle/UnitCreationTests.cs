using Frameward.Game.Tests.Battle.Slots;

namespace Frameward.Game.Tests.Battle;

public class UnitCreationTests
{
    [Fact]
    public void UnitsAreAtTheirPositionsBeforeBuffsAndScriptsStart()
    {
        var recorder = new SpawnRecorder();
        var noView = new NoBattleView();
        BattleView.Install(noView, noView, noView, noView, recorder);
        var arena = new Arena();
        arena.CreateMonster(1001, 15);
        Assert.Equal([(50_000, 1), (150_000, -1)], recorder.Spawns);
    }

    [Theory]
    [InlineData(1, 40)]
    [InlineData(2, 0)]
    public void WeaponCanHaveBonusEffectForItsOwnType(int requiredWeaponType, int bonus)
    {
        var arena = new SkillSlotTestBattle()
            .AddRows("EquipAttrs", """{ "id": 9501, "attrPropertys": [{ "numType": 0, "mainType": 2, "subType": 3, "value": 40 }] }""")
            .AddRows("EquipRands", $$"""{ "id": 9001, "type": 4, "attrIds": [9501], "weaponTypes": [{{requiredWeaponType}}] }""").Start().Arena;
        int defence = CreateHeroAndGetDefence();
        arena.Hero.GetWeaponConfig()!.equipRands = [9001];
        Assert.Equal(defence + bonus, CreateHeroAndGetDefence());

        int CreateHeroAndGetDefence() => arena.Scene.CreateHero(new PlayerData(HeroFiles.Load("Blade")!), false).Attr.GetFixValue(2, 3).roundInt;
    }

    /// <summary>Records the x coordinate and the facing direction of each unit when its bonus effects have been applied.</summary>
    private sealed class SpawnRecorder : IUnitViews
    {
        public List<(int X, int Direction)> Spawns { get; } = [];

        public IUnitModel CreateModel(UnitAvatar avatar)
        {
            if (avatar.m_Owner is BattleHero or BattleMonster)
                avatar.m_Owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnCreateFinish,
                    (_, _) => Spawns.Add((avatar.m_Owner.GetPosition().x, avatar.m_Owner.GetFaceDirection())));
            return new Model(new SceneObject("Model", avatar.m_RootTransform));
        }

        private sealed record Model(SceneObject ModelObj) : IUnitModel;
    }
}
