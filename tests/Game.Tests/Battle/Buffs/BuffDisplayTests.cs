namespace Frameward.Game.Tests.Battle.Buffs;

public class BuffDisplayTests
{
    private const string Effects = "bornEffect: { resId: 'Born' }, loopEffect: { resId: 'Loop' }, endEffect: { resId: 'End' }";

    private readonly Stage _stage = new();

    public BuffDisplayTests()
    {
        var nobody = new NoBattleView();
        BattleView.Install(_stage, nobody, _stage, nobody, _stage);
    }

    [Theory]
    [InlineData(0, "Loop Born", "End")]
    [InlineData(1, "", "")]
    public void ABuffShowsItsEffectsToThoseWhoMaySeeThem(int visibleType, string during, string after)
    {
        var yard = new BuffYard($"{{ visibleType: {visibleType}, {Effects} }}");
        yard.Add(1);
        Assert.Equal(during, _stage.Seen);
        yard.Steps(32);
        Assert.Equal(after, _stage.Seen);
        Assert.DoesNotContain(_stage.Out, effect => effect.Name == "Loop");
    }

    [Fact]
    public void OfAnInvisibleOwnerOnlyTheInvisibilityIsSeen()
    {
        var yard = new BuffYard($"{{ {Effects} }}, {{ buffType: 24, duration: 100, loopEffect: {{ resId: 'Haze' }} }}");
        yard.Add(1);
        yard.Add(2);
        yard.Add(1);
        Assert.Equal("Haze", _stage.Seen);
        yard.Steps(4);
        Assert.Equal("Loop Born Loop", _stage.Seen);
    }

    [Fact]
    public void ABossHasAnIconForEachLayerAlsoOfTheBuffsThatItComesWith()
    {
        var yard = new BuffYard(
            "{ buffType: 51, icon: 'Ring' }", new BuffYard.Rule(BUFF_TYPE.EquipMinBuff, BUFF_TYPE.EquipMinBuff, BUFF_ADDITION_STATUS.Overlay));
        DataManager.GetContainer<MonstersConfig>().GetData(1101)!.bornBuffs = [1, 1];
        var boss = yard.Arena.Monster(1101, 15);
        Assert.Equal(2, _stage.BossIcons);
        BuffControl.TryAddBuff(1, 0, 0, null, boss, false, null);
        Assert.Equal(3, _stage.BossIcons);
        yard.Steps(32);
        Assert.Equal(0, _stage.BossIcons);
    }

    [Fact]
    public void AMarkShowsUntilItsLastCasterIsCleared()
    {
        var marks = new BuffYard().Owner.MarkControl;
        marks.AddMark(7, 1, 0);
        marks.AddMark(7, 2, 0);
        marks.ClearMarkByIdAndCasterId(7, 1);
        Assert.Equal("Mark Gone", _stage.Seen);
        marks.DelMarkByIdAndCasterId(7, 2, 1);
        Assert.Equal("Gone", _stage.Seen);
    }

    /// <summary>A display that gives every unit a bare model and keeps the effects that were asked for.</summary>
    private sealed class Stage : IEffectManager, IUnitViews, IBattleUIOrnament
    {
        private bool _hasBossBar;

        public List<SceneObject> Out { get; } = [];
        public int BossIcons { get; private set; }

        public string Seen => string.Join(' ', Out.Where(effect => effect.Active).Select(effect => effect.Name));

        public SceneObject SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow)
        {
            Out.Add(new SceneObject(name));
            return Out[^1];
        }

        public void Release(SceneObject? effect) => Out.Remove(effect!);
        public IUnitModel CreateModel(UnitAvatar avatar) => new Model(new SceneObject("Model", avatar.m_RootTransform));
        public void AddBossInfo(int entityId, string? icon, string? name) => _hasBossBar = true;
        public void AddBossBuff(int entityId, int buffId, int skillId) => BossIcons += _hasBossBar ? 1 : 0;
        public void RemoveBossBuff(int entityId, int buffId, int skillId) => BossIcons--;
    }

    private sealed record Model(SceneObject ModelObj) : IUnitModel;
}
