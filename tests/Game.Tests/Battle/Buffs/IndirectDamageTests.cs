/*
 * Checks damage and healing that come from buffs, status effects, scripts and items, comparing the
 * HP lost, the numbers shown above units and the damage credited to the hero. The constructor puts
 * a NumberRecorder into the static BattleView, so numbers the battle shows end up in its list, and
 * Dispose uninstalls the view again. The recorder keeps adding up until Clear is called, so each
 * new measurement on the same unit has to clear it first.
 */
namespace Frameward.Game.Tests.Battle.Buffs;

public sealed class IndirectDamageTests : IDisposable
{
    private const int StoneBuffId = 1012, BleedingBuffId = 1007, BurnBuffId = 1008, PoisonBuffId = 1009, UntouchableBuffId = 1028;

    private readonly Arena _arena = new();
    private readonly NumberRecorder _numbers = new();

    /// <summary>
    /// Passes the current camera, effects, views and units back in, so that only the ornament is
    /// replaced.
    /// </summary>
    public IndirectDamageTests() => BattleView.Install(_numbers, BattleView.Camera, BattleView.Effects, BattleView.Views, BattleView.Units);

    public void Dispose() => BattleView.Uninstall();

    [Theory]
    [InlineData("poison")]
    [InlineData("petrification")]
    [InlineData("burning ally")]
    [InlineData("status effect")]
    public void OnlyDealtDamageIsShownAndCounted(string source)
    {
        // The three runs share one arena: a target that survives, one with 1 HP that the damage
        // kills, and one that is invulnerable and must show nothing.
        Assert.True(DealDamage(source, hp: 10_000, isInvulnerable: false) > 0);
        Assert.True(DealDamage(source, hp: 1, isInvulnerable: false) > 0);
        Assert.Equal(0, DealDamage(source, hp: 10_000, isInvulnerable: true));
    }

    /// <summary>
    /// Lost HP is written as ticks times damage, so a missing last tick stands out: bleeding would
    /// take 4 * 70 = 280 instead of 350.
    /// </summary>
    [Theory]
    [InlineData(BleedingBuffId, 5 * 70)]
    [InlineData(BurnBuffId, 5 * 110)]
    [InlineData(PoisonBuffId, 6 * 60)]
    [InlineData(0, 5 * 200)] // a status effect with a total damage of 1000
    public void DamageOverTimeIncludesLastTick(int buffId, int lostHp)
    {
        var target = TestHit.CreateDummy(_arena, 15);
        if (buffId == 0)
            AddBurnStatusEffect(target);
        else
            BuffControl.TryAddBuff(buffId, 0, 0, _arena.Hero, target, false, null);
        _arena.RunSteps(200);
        Assert.Equal(lostHp, target.Attr.GetMaxHp() - target.Attr.HP);
    }

    /// <summary>
    /// The target has 20,000 HP, which a forced kill shows in full even through invulnerability.
    /// The rate is per thousand, so 10 takes 200.
    /// </summary>
    [Theory]
    [InlineData("ChangeFixHp(unit, unit, -100)", 0)]
    [InlineData("ChangeRateHpWithMaxHp(unit, unit, 10)", 0)]
    [InlineData("ForceKillUnit(unit)", 20_000)]
    public void ScriptsShowDamageOnlyIfUnitIsDamaged(string call, int shownIfInvulnerable)
    {
        var target = TestHit.CreateDummy(_arena, 15);
        target.Attr.SetOriginProperty((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, new FFactor(2000));
        BuffControl.TryAddBuff(UntouchableBuffId, 0, 0, null, target, false, null);
        Assert.Equal(shownIfInvulnerable, CallAndGetShownDamage());
        _arena.RunSteps(100);
        // After 100 steps the invulnerability has run out, so the two HP changes now show 100 and
        // 200. The killed unit is already dead and shows 0.
        Assert.Equal(shownIfInvulnerable == 0 ? call.Contains("Fix") ? 100 : 200 : 0, CallAndGetShownDamage());

        long CallAndGetShownDamage()
        {
            _numbers.Clear();
            ((TestScriptHost)ApplicationHost.Instance!).GetLua()!.DoString($"local unit = {target.EntityIndex} PandoraSystem.{call}");
            return _numbers.GetSum(target);
        }
    }

    [Fact]
    public void ItemsHealByRateAndShowNothingForDeadUnits()
    {
        var hero = _arena.Hero;
        hero.Attr.SetHp(1);
        // The rate is per thousand here too, so 100 restores a tenth of the maximum.
        PandoraSystem.UseItemRecoverHp(hero.EntityIndex, hero.EntityIndex, 100, false);
        Assert.Equal(1 + hero.Attr.GetMaxHp() / 10, hero.Attr.HP);
        Assert.Equal(hero.Attr.GetMaxHp() / 10, _numbers.GetSum(hero));
        hero.ForceKill();
        // Clearing after the kill drops the earlier heal and anything the kill itself showed,
        // leaving only what the heal on the dead hero adds.
        _numbers.Clear();
        hero.RecoverHp(100, 0);
        Assert.Equal(0, _numbers.GetSum(hero));
    }

    /// <summary>Damages a new unit over time, and returns the damage that is shown. The same damage must be credited to the hero.</summary>
    private long DealDamage(string source, int hp, bool isInvulnerable)
    {
        _numbers.Clear();
        var hero = _arena.Hero;
        // Credit piles up over the runs of a test, so only the difference from this value counts.
        long creditedBefore = GetCreditedDamage(), ownDamageOfAlly = 0;
        var target = TestHit.CreateDummy(_arena, 15);
        target.Attr.SetHp(hp);
        BattleMonster? ally = null;
        if (source == "status effect")
        {
            AddBurnStatusEffect(target);
        }
        else
        {
            var owner = source == "burning ally" ? ally = TestHit.CreateDummy(_arena, 16) : target;
            int buffId = source switch { "poison" => PoisonBuffId, "petrification" => StoneBuffId, _ => BurnBuffId };
            // A refused buff returns 0. Without this check an invulnerable target could show no
            // damage merely because nothing was applied.
            Assert.NotEqual(0, BuffControl.TryAddBuff(buffId, 0, 0, hero, owner, false, null));
        }
        // Passing 100,000 here, where the script test passes 0, keeps the protection up for all 90
        // steps.
        if (isInvulnerable)
            BuffControl.TryAddBuff(UntouchableBuffId, 0, 100_000, null, target, false, null);
        _arena.RunSteps(90);
        // The burning ally is hurt as well and the hero is credited for both units. Its sum is
        // read before the kill, so that a number shown by the kill stays out of it.
        if (ally != null)
            ownDamageOfAlly = _numbers.GetSum(ally);
        ally?.ForceKill();
        Assert.Equal(GetCreditedDamage() - creditedBefore, _numbers.GetSum(target) + ownDamageOfAlly);
        long shown = _numbers.GetSum(target);
        target.ForceKill();
        return shown;

        long GetCreditedDamage() => BattleMain.Instance.Statistics!.GetHurtAmount(hero.GetUid());
    }

    /// <summary>Burns the target for a total of 1000 damage.</summary>
    private void AddBurnStatusEffect(BattleMonster target)
    {
        // The rate of 1 turns the hit of 1000 into 1000 burn damage. It is taken back right after,
        // so repeated calls don't stack it, and the effect already added keeps its damage.
        _arena.Hero.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.BurnDamRate, 1);
        target.AbnormalControl.AddAbnormal(_arena.Hero, 1000, DAMAGE_TYPE.Physics);
        _arena.Hero.Attr.OverlayFix(BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.BurnDamRate, -1);
    }

    /// <summary>Records the damage and healing numbers that are shown above units.</summary>
    private sealed class NumberRecorder : IBattleUIOrnament
    {
        private readonly List<(BattleUnit Unit, long Value)> _numbers = [];

        /// <summary>
        /// Sums magnitudes, so damage and healing on the same unit add up instead of cancelling
        /// out.
        /// </summary>
        public long GetSum(BattleUnit unit) => _numbers.Where(number => number.Unit == unit).Sum(number => Math.Abs(number.Value));
        public void Clear() => _numbers.Clear();
        void IBattleUIOrnament.Damage(BattleUnit? caster, BattleUnit target, long value) => _numbers.Add((target, value));
        void IBattleUIOrnament.BuffDamage(BattleUnit? caster, BattleUnit victim, SceneObject? model, long value) => _numbers.Add((victim, value));
        void IBattleUIOrnament.AddHp(BattleUnit entity, SceneObject? model, long value) => _numbers.Add((entity, value));
    }
}
