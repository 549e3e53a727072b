/*
 * Checks what is shown of buffs, marks and rage: spawned effects by name, and icons on the boss
 * bar. The constructor installs one FakeBattleDisplay in the static BattleView before a test body
 * builds its BuffFixture, so units created there already take their models and effects from the
 * fake. The tests then change buffs or marks, run logic steps and compare the fake's lists and
 * counters. xUnit creates a new class instance for each test case, so _display starts out empty.
 */
namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffDisplayTests
{
    private const string Effects = "bornEffect: { resId: 'Born' }, loopEffect: { resId: 'Loop' }, endEffect: { resId: 'End' }";

    private readonly FakeBattleDisplay _display = new();

    public BuffDisplayTests()
    {
        // The same fake fills three of the five roles, so effects, models and boss icons are all
        // recorded in one object.
        var noView = new NoBattleView();
        BattleView.Install(_display, noView, _display, noView, _display);
    }

    [Theory]
    [InlineData(0, "Loop Born", "End")]
    [InlineData(1, "", "")]
    public void CasterOnlyEffectsAreHiddenFromOthers(int visibleType, string effectsWhileActive, string effectsAfterEnd)
    {
        var fixture = new BuffFixture($"{{ visibleType: {visibleType}, {Effects} }}");
        fixture.AddBuff(1);
        // Names are joined in spawn order, so the expected text also fixes that the loop effect is
        // spawned before the born effect.
        Assert.Equal(effectsWhileActive, _display.VisibleEffectNames);
        fixture.RunSteps(32);
        Assert.Equal(effectsAfterEnd, _display.VisibleEffectNames);
        // A hidden effect is absent from VisibleEffectNames even if nobody released it, so this
        // searches the full list for a loop effect that outlives its buff.
        Assert.DoesNotContain(_display.UnreleasedEffects, effect => effect.Name == "Loop");
    }

    [Fact]
    public void InvisibleOwnerShowsOnlyInvisibilityEffect()
    {
        var fixture = new BuffFixture($"{{ {Effects} }}, {{ buffType: 24, duration: 100, loopEffect: {{ resId: 'Haze' }} }}");
        fixture.AddBuff(1);
        fixture.AddBuff(2);
        // This second copy arrives while the owner is invisible. Its loop effect shows up once the
        // invisibility ends, but its born effect is not made up for, hence two Loops and one Born
        // below.
        fixture.AddBuff(1);
        Assert.Equal("Haze", _display.VisibleEffectNames);
        // Four steps outlast the 100 ms of buff 2 but not the default 1000 ms of the other two.
        fixture.RunSteps(4);
        Assert.Equal("Loop Born Loop", _display.VisibleEffectNames);
    }

    [Fact]
    public void BossBarShowsOneIconPerBuffStack()
    {
        var fixture = new BuffFixture(
            "{ buffType: 51, icon: 'Ring' }", new BuffFixture.StackingRule(BUFF_TYPE.EquipMinBuff, BUFF_TYPE.EquipMinBuff, BUFF_ADDITION_STATUS.Overlay));
        // Must be set before CreateMonster, which adds the initial buffs. Listing id 1 twice gives
        // two stacks and so two icons.
        DataManager.GetContainer<MonstersConfig>().GetData(1101)!.bornBuffs = [1, 1];
        var boss = fixture.Arena.CreateMonster(1101, 15);
        Assert.Equal(2, _display.BossIcons);
        BuffControl.TryAddBuff(1, 0, 0, null, boss, false, null);
        Assert.Equal(3, _display.BossIcons);
        // The stacks share one state here: disabling the first buff found takes away all 3 icons,
        // and enabling it brings all 3 back.
        var buff = boss.BuffController.GetFirstBuff((int)BUFF_TYPE.EquipMinBuff)!;
        // The cast gives the collection expression a type that foreach can use. True comes last so
        // that the buff is enabled again when it expires.
        foreach (bool isEnabled in (bool[])[false, true])
        {
            buff.SetEnable(isEnabled);
            Assert.Equal(isEnabled ? 3 : 0, _display.BossIcons);
        }
        fixture.RunSteps(32);
        Assert.Equal(0, _display.BossIcons);
    }

    [Fact]
    public void BossBarShowsMechanicIconOfInitialBuff()
    {
        var fixture = new BuffFixture("{ isShowViewSysInfo: true, icon: 'Ring' }");
        DataManager.GetContainer<MonstersConfig>().GetData(1101)!.bornBuffs = [1];
        fixture.Arena.CreateMonster(1101, 15);
        // The fake drops mechanic icons that arrive before the boss bar, so this also fixes the
        // order: first the bar, then the icon of the initial buff.
        Assert.Equal(["Ring"], _display.MechanicIcons);
    }

    [Fact]
    public void MarkEffectRemainsUntilLastMarkIsRemoved()
    {
        var marks = new BuffFixture().Owner.MarkControl;
        // Two casters mark the same unit, yet the expected text holds a single Mark: the loop
        // effect is shared by marks of one id.
        marks.AddMark(7, 1, 0);
        marks.AddMark(7, 2, 0);
        marks.ClearMarkByIdAndCasterId(7, 1);
        Assert.Equal("Mark Gone", _display.VisibleEffectNames);
        // Removing the last mark releases Mark and leaves one Gone, so no second end effect is
        // added.
        marks.DelMarkByIdAndCasterId(7, 2, 1);
        Assert.Equal("Gone", _display.VisibleEffectNames);
    }

    [Theory]
    [InlineData("orign", false, "Mark")]
    [InlineData("Bind_Tail", false, "")] // the model does not have this attachment point
    [InlineData("orign", true, "")]
    public void MarkEffectRequiresAttachmentPointOfLivingUnit(string binding, bool isDead, string effects)
    {
        var owner = new BuffFixture().Owner;
        owner.Avatar.m_ModelObj!.Add<ModelInstance>();
        // The binding is changed before AddMark, because that call spawns the effect.
        DataManager.GetContainer<SignsConfig>().GetData(7)!.loopSignBinding = binding;
        if (isDead)
            owner.ForceKill();
        owner.MarkControl.AddMark(7, 1, 0);
        Assert.Equal(effects, _display.VisibleEffectNames);
    }

    [Fact]
    public void RageEffectIsHiddenWhileHeroIsDead()
    {
        var fixture = new BuffFixture();
        var hero = fixture.Arena.Hero;
        hero.PlayerData!.heartSourceBattleInfo = [new()];
        fixture.RunSteps(33);
        hero.AngryControl.ChangeCurAngry(1001, true);
        fixture.RunSteps(2);
        // VisibleEffectNames is a string, so this is a substring check and other visible effects
        // do not disturb it.
        Assert.Contains("EF_baonu01", _display.VisibleEffectNames);
        hero.ForceKill();
        Assert.DoesNotContain("EF_baonu01", _display.VisibleEffectNames);
        hero.Rebirth();
        Assert.Contains("EF_baonu01", _display.VisibleEffectNames);
        hero.AngryControl.EmptyMeter();
        Assert.DoesNotContain("EF_baonu01", _display.VisibleEffectNames);
    }

    /// <summary>Provides an empty model for every unit, and records the spawned effects and boss icons.</summary>
    private sealed class FakeBattleDisplay : IEffectManager, IUnitViews, IBattleUIOrnament
    {
        /// <summary>
        /// Set by AddBossInfo. Icons that come earlier are not counted, so a wrong call order makes
        /// the icon tests fail.
        /// </summary>
        private bool _hasBossBar;

        public List<SceneObject> UnreleasedEffects { get; } = [];
        public int BossIcons { get; private set; }
        public List<string?> MechanicIcons { get; } = [];

        /// <summary>
        /// Effects that were released or made inactive are left out; the rest keep their spawn
        /// order.
        /// </summary>
        public string VisibleEffectNames => string.Join(' ', UnreleasedEffects.Where(effect => effect.Active).Select(effect => effect.Name));

        public SceneObject SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => SpawnEffect(name, controlLife, 0);

        public SceneObject SpawnEffect(string name, bool controlLife, int effQualityLevel)
        {
            UnreleasedEffects.Add(new SceneObject(name));
            return UnreleasedEffects[^1];
        }

        /// <summary>
        /// A null effect is accepted: the list holds no null, so nothing is removed.
        /// </summary>
        public void Release(SceneObject? effect) => UnreleasedEffects.Remove(effect!);
        public IUnitModel CreateModel(UnitAvatar avatar) => new Model(new SceneObject("Model", avatar.m_RootTransform));
        public void AddBossInfo(int entityId, string? icon, string? name) => _hasBossBar = true;
        public void AddBossBuff(int entityId, int buffId, int skillId) => BossIcons += _hasBossBar ? 1 : 0;
        public void SetBossBuffSysMech(int entityId, int hash, string? icon, string? tip)
        {
            if (_hasBossBar)
                MechanicIcons.Add(icon);
        }

        /// <summary>
        /// Decrements without looking at the bar, so a removal that has no matching addition shows
        /// up as a wrong count.
        /// </summary>
        public void RemoveBossBuff(int entityId, int buffId, int skillId) => BossIcons--;
    }

    private sealed record Model(SceneObject ModelObj) : IUnitModel;
}
