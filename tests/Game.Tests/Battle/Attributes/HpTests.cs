/*
 * Checks how HP and shield respond to damage, healing, kills and changes of maximum HP, and which
 * events listeners receive. ChangeHp sends a signed amount, negative for damage, through
 * BattleAttribute.ChangeHp. RecordEvents subscribes to a unit and writes its events to _events in
 * the order raised, so tests can check sequence as well as values. Monsters start with the
 * fixture's 10000 HP, from which the expected numbers follow.
 */
namespace Frameward.Game.Tests.Battle.Attributes;

public sealed class HpTests : IDisposable
{
    private static readonly HPChangeInfo BattleHpChange = new(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.Physics);

    private readonly AttributeFixture _fixture = new();
    private readonly List<string> _events = [];

    public void Dispose() => _fixture.Dispose();

    /// <summary>
    /// Must be called before the action under test, since earlier events are not recorded. The
    /// first argument, if there is one, is written after the event name.
    /// </summary>
    private BattleAttribute RecordEvents(BattleUnit unit)
    {
        foreach (var type in new[]
        {
            BATTLE_UNIT_EVENT.OnShieldEmpty, BATTLE_UNIT_EVENT.OnLuaBaseShieldChange, BATTLE_UNIT_EVENT.OnLuaHpChange,
            BATTLE_UNIT_EVENT.OnLuaActiveDeathProtection,
        })
            unit.EventDispatcher.AddListener(type, (_, args) => _events.Add(args.Length == 0 ? $"{type}" : $"{type} {args[0]}"));
        return unit.UnitData.Attr!;
    }

    private static void ChangeHp(BattleAttribute attributes, long value, bool isForce = false) =>
        attributes.ChangeHp(value, 0, BattleHpChange, isForce, false, false);

    /// <summary>
    /// The shield takes what it can and only the rest reaches HP: 800 against 500 leaves 300.
    /// Damage that exactly empties the shield raises no HP event.
    /// </summary>
    [Theory]
    [InlineData(-300, 200, 10000, "OnLuaBaseShieldChange 200")]
    [InlineData(-500, 0, 10000, "OnShieldEmpty, OnLuaBaseShieldChange 0")]
    [InlineData(-800, 0, 9700, "OnShieldEmpty, OnLuaBaseShieldChange 0, OnLuaHpChange -300")]
    public void ShieldAbsorbsDamageBeforeHp(int damage, long shield, int hp, string events)
    {
        var attributes = RecordEvents(_fixture.CreateMonster());
        attributes.SetShield(500);
        // SetShield raises a change event of its own, which must not count towards the expected
        // ones.
        _events.Clear();
        ChangeHp(attributes, damage);
        Assert.Equal((shield, hp, events), (attributes.Shield, attributes.HP, string.Join(", ", _events)));
    }

    [Fact]
    public void ShieldBreakReportsZeroEvenIfListenerRestoresShield()
    {
        var monster = _fixture.CreateMonster();
        var attributes = RecordEvents(monster);
        attributes.SetShield(500);
        // Changes the shield in the middle of the hit. The outer call still reports 0 afterwards,
        // and the remaining 300 damage goes to HP instead of the new 70 points.
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnShieldEmpty, (_, _) => attributes.SetShield(70));
        _events.Clear();
        ChangeHp(attributes, -800);
        Assert.Equal(["OnShieldEmpty", "OnLuaBaseShieldChange 70", "OnLuaBaseShieldChange 0", "OnLuaHpChange -300"], _events);
        Assert.Equal(70, attributes.Shield);
    }

    [Fact]
    public void UnitKilledByHpListenerDiesOnce()
    {
        var monster = _fixture.CreateMonster();
        int deaths = 0;
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHpChange, (_, _) =>
        {
            // ForceKill changes HP and so reaches this listener again; the check ends the
            // recursion. The death must be announced once, although the outer change of -1 is
            // still in progress.
            if (monster.Attr.HP > 0)
                monster.ForceKill();
        });
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnSelfWillDead, (_, _) => deaths++);
        ChangeHp(monster.UnitData.Attr!, -1);
        Assert.Equal(1, deaths);
    }

    [Fact]
    public void ForceKillKillsUnitWithHpAboveMaxHp()
    {
        var monster = _fixture.CreateMonster();
        // With the adjustment off, HP stays at 10000 while the maximum falls to 9900, so a kill
        // that removed only the maximum would leave 100 HP.
        monster.SetMaxHpChangeEnable(false);
        monster.Attr.OverlayFix(2, (int)BATTLE_HIGH_ATTR.MaxHp, -100);
        monster.ForceKill();
        Assert.True(monster.IsDead());
    }

    [Fact]
    public void ForcedDamageIgnoresShield()
    {
        var monster = _fixture.CreateMonster();
        var attributes = monster.Attr;
        attributes.SetShield(500);
        // Without this ability ordinary damage has no effect. Forced damage ignores both the block
        // and the shield, but rebirth protection below stops even that.
        monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeDamage, false);
        ChangeHp(attributes, -100);
        Assert.Equal(10000, attributes.HP);
        ChangeHp(attributes, -100, isForce: true);
        Assert.Equal((9900, 500), (attributes.HP, attributes.Shield));
        monster.IsRebirthProtect = true;
        ChangeHp(attributes, -100, isForce: true);
        Assert.Equal(9900, attributes.HP);
    }

    [Fact]
    public void HealingStopsAtMaxHp()
    {
        var attributes = RecordEvents(_fixture.CreateMonster());
        ChangeHp(attributes, -2500);
        Assert.Equal("750:1000", attributes.CurHpRate.ToString());
        // The amount exceeds the range of int, so it has to be limited while it is still a long.
        // The event reports the 2500 actually gained.
        ChangeHp(attributes, 9_000_000_000);
        Assert.Equal(10000, attributes.HP);
        Assert.Equal(["OnLuaHpChange -2500", "OnLuaHpChange 2500"], _events);
    }

    [Fact]
    public void LargeLethalHitSkipsDyingPhase()
    {
        var (heavilyHitUnit, lightlyHitUnit) = (_fixture.CreateMonster(), _fixture.CreateMonster());
        // Both units are in the air when they die. The first takes 4000 with 3000 HP left and is
        // dead at once; the second takes exactly its last 2000 and enters the ready-dead phase.
        foreach (var unit in new[] { heavilyHitUnit, lightlyHitUnit })
            unit.StateController.SetState(UNIT_S_STATE.FloatUp, false);
        ChangeHp(heavilyHitUnit.Attr, -7000);
        ChangeHp(heavilyHitUnit.Attr, -4000);
        Assert.True(heavilyHitUnit.IsDead() && !heavilyHitUnit.IsReadyDead());
        ChangeHp(lightlyHitUnit.Attr, -8000);
        ChangeHp(lightlyHitUnit.Attr, -2000);
        Assert.True(lightlyHitUnit.IsReadyDead());
        // Healing does not bring a dead unit back.
        ChangeHp(heavilyHitUnit.Attr, 500);
        Assert.Equal(0, heavilyHitUnit.Attr.HP);
    }

    [Fact]
    public void HpLockAndDeathProtectionKeepUnitAlive()
    {
        var lockedUnit = _fixture.CreateMonster();
        // The limit is in thousandths of maximum HP, so 300 holds the unit at 3000 although the
        // hit would leave 1000.
        lockedUnit.SetCanLockHp(true, 300);
        ChangeHp(lockedUnit.Attr, -9000);
        Assert.Equal((3000, true), (lockedUnit.Attr.HP, lockedUnit.IsLockHp));

        var protectedUnit = _fixture.CreateMonster();
        var attributes = RecordEvents(protectedUnit);
        // Record 5 heals 250 thousandths, which is 2500 HP, and 77 comes back as the event
        // argument. The HP event shows the full loss of 10000, and the heal adds no second one.
        protectedUnit.AddDeathProtection(5, 77);
        ChangeHp(attributes, -20000);
        Assert.Equal(2500, attributes.HP);
        Assert.Equal(["OnLuaActiveDeathProtection 77", "OnLuaHpChange -10000"], _events);
    }

    [Fact]
    public void HeroCannotDieInTrainingBattle()
    {
        // The battle type is static; the fixture's Dispose sets it back to None.
        ClientPlayer.BattleType = BATTLE_TYPE.Train;
        var hero = _fixture.CreateHero();
        ChangeHp(hero.Attr, -20000);
        Assert.Equal((1, true), (hero.Attr.HP, hero.IsAlive()));
    }

    /// <summary>
    /// Doubling the maximum keeps the HP ratio, so 5000 of 10000 becomes 10000 of 20000. With the
    /// adjustment off, HP keeps its number.
    /// </summary>
    [Theory]
    [InlineData(true, 10000, 20000)]
    [InlineData(true, 5000, 10000)]
    [InlineData(false, 10000, 10000)]
    public void HpScalesWithMaxHpWhenEnabled(bool isEnabled, int hp, int expected)
    {
        var monster = _fixture.CreateMonster();
        var attributes = monster.Attr;
        attributes.SetHp(hp);
        monster.SetMaxHpChangeEnable(isEnabled);
        attributes.OverlayFix(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, 10000);
        Assert.Equal(expected, attributes.HP);
    }

    [Fact]
    public void FallOfMaxHpLowersHpDespiteShieldAndInvulnerability()
    {
        var monster = _fixture.CreateMonster();
        var attributes = RecordEvents(monster);
        monster.SetMaxHpChangeEnable(true);
        attributes.SetShield(500);
        monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeDamage, false);
        _events.Clear();
        // The maximum drops to 4000 and HP follows. This is an adjustment and not a hit, so
        // neither the 500 shield nor the blocked damage ability holds it back, but listeners are
        // still told.
        attributes.OverlayFix(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, -6000);
        Assert.Equal((4000, 500, "OnLuaHpChange -6000"), (attributes.HP, attributes.Shield, string.Join(", ", _events)));
    }

    [Fact]
    public void RefreshMaxHpKeepsHpRatio()
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.SetHp(2000);
        // The argument is the earlier maximum: 2000 of 4000 is one half, and half of the current
        // 10000 is 5000. An earlier maximum of zero has no ratio and gives full HP.
        attributes.RefreshMaxHP(new FFactor(4000, 1));
        Assert.Equal(5000, attributes.HP);
        attributes.RefreshMaxHP(FFactor.zero);
        Assert.Equal(10000, attributes.HP);
    }
}
