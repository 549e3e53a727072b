namespace Frameward.Game.Tests.Battle.Attributes;

public sealed class HpTests : IDisposable
{
    private static readonly HPChangeInfo Fight = new(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.Physics);

    private readonly AttributeRoom _room = new();
    private readonly List<string> _events = [];

    public void Dispose() => _room.Dispose();

    private BattleAttribute Listen(BattleUnit unit)
    {
        foreach (var type in new[]
        {
            BATTLE_UNIT_EVENT.OnShieldEmpty, BATTLE_UNIT_EVENT.OnLuaBaseShieldChange, BATTLE_UNIT_EVENT.OnLuaHpChange,
            BATTLE_UNIT_EVENT.OnLuaActiveDeathProtection,
        })
            unit.EventDispatcher.AddListener(type, (_, args) => _events.Add(args.Length == 0 ? $"{type}" : $"{type} {args[0]}"));
        return unit.UnitData.Attr!;
    }

    private static void Change(BattleAttribute sheet, long value, bool isForce = false) => sheet.ChangeHp(value, 0, Fight, isForce, false, false);

    [Theory]
    [InlineData(-300, 200, 10000, "OnLuaBaseShieldChange 200")]
    [InlineData(-500, 0, 10000, "OnShieldEmpty, OnLuaBaseShieldChange 0")]
    [InlineData(-800, 0, 9700, "OnShieldEmpty, OnLuaBaseShieldChange 0, OnLuaHpChange -300")]
    public void TheShieldTakesDamageFirst(int damage, long shield, int hp, string events)
    {
        var sheet = Listen(_room.Monster());
        sheet.SetShield(500);
        _events.Clear();
        Change(sheet, damage);
        Assert.Equal((shield, hp, events), (sheet.Shield, sheet.HP, string.Join(", ", _events)));
    }

    [Fact]
    public void ABlowThatBreaksTheShieldReportsNoneLeftEvenIfItIsRenewed()
    {
        var monster = _room.Monster();
        var sheet = Listen(monster);
        sheet.SetShield(500);
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnShieldEmpty, (_, _) => sheet.SetShield(70));
        _events.Clear();
        Change(sheet, -800);
        Assert.Equal(["OnShieldEmpty", "OnLuaBaseShieldChange 70", "OnLuaBaseShieldChange 0", "OnLuaHpChange -300"], _events);
        Assert.Equal(70, sheet.Shield);
    }

    [Fact]
    public void WhomAListenerKillsDiesOnce()
    {
        var monster = _room.Monster();
        int deaths = 0;
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHpChange, (_, _) =>
        {
            if (monster.Attr.HP > 0)
                monster.ForceKill();
        });
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnSelfWillDead, (_, _) => deaths++);
        Change(monster.UnitData.Attr!, -1);
        Assert.Equal(1, deaths);
    }

    [Fact]
    public void WhoeverHasMoreThanItsMaxHpIsKilledToo()
    {
        var monster = _room.Monster();
        monster.SetMaxHpChangeEnable(false);
        monster.Attr.OverlayFix(2, (int)BATTLE_HIGH_ATTR.MaxHp, -100);
        monster.ForceKill();
        Assert.True(monster.IsDead());
    }

    [Fact]
    public void ForcePassesTheShieldButNotTheRebirthProtection()
    {
        var monster = _room.Monster();
        var sheet = monster.Attr;
        sheet.SetShield(500);
        monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeDamage, false);
        Change(sheet, -100);
        Assert.Equal(10000, sheet.HP);
        Change(sheet, -100, isForce: true);
        Assert.Equal((9900, 500), (sheet.HP, sheet.Shield));
        monster.IsRebirthProtect = true;
        Change(sheet, -100, isForce: true);
        Assert.Equal(9900, sheet.HP);
    }

    [Fact]
    public void HpStaysWithinItsBounds()
    {
        var sheet = Listen(_room.Monster());
        Change(sheet, -2500);
        Assert.Equal("750:1000", sheet.CurHpRate.ToString());
        Change(sheet, 9_000_000_000);
        Assert.Equal(10000, sheet.HP);
        Assert.Equal(["OnLuaHpChange -2500", "OnLuaHpChange 2500"], _events);
    }

    [Fact]
    public void AHugeBlowKillsAtOnceASmallOneEndsInTheDyingPhase()
    {
        var (struck, worn) = (_room.Monster(), _room.Monster());
        foreach (var unit in new[] { struck, worn })
            unit.StateController.SetState(UNIT_S_STATE.FloatUp, false);
        Change(struck.Attr, -7000);
        Change(struck.Attr, -4000);
        Assert.True(struck.IsDead() && !struck.IsReadyDead());
        Change(worn.Attr, -8000);
        Change(worn.Attr, -2000);
        Assert.True(worn.IsReadyDead());
        Change(struck.Attr, 500);
        Assert.Equal(0, struck.Attr.HP);
    }

    [Fact]
    public void LinesKeepAUnitAlive()
    {
        var locked = _room.Monster();
        locked.SetCanLockHp(true, 300);
        Change(locked.Attr, -9000);
        Assert.Equal((3000, true), (locked.Attr.HP, locked.IsLockHp));

        var saved = _room.Monster();
        var sheet = Listen(saved);
        saved.AddDeathProtection(5, 77);
        Change(sheet, -20000);
        Assert.Equal(2500, sheet.HP);
        Assert.Equal(["OnLuaActiveDeathProtection 77", "OnLuaHpChange -10000"], _events);
    }

    [Fact]
    public void HeroesDoNotDieInTraining()
    {
        ClientPlayer.BattleType = BATTLE_TYPE.Train;
        var hero = _room.Hero();
        Change(hero.Attr, -20000);
        Assert.Equal((1, true), (hero.Attr.HP, hero.IsAlive()));
    }

    [Theory]
    [InlineData(true, 10000, 20000)]
    [InlineData(true, 5000, 10000)]
    [InlineData(false, 10000, 10000)]
    public void HpFollowsMaxHpOnceTheUnitIsBuilt(bool isBuilt, int hp, int expected)
    {
        var monster = _room.Monster();
        var sheet = monster.Attr;
        sheet.SetHp(hp);
        monster.SetMaxHpChangeEnable(isBuilt);
        sheet.OverlayFix(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, 10000);
        Assert.Equal(expected, sheet.HP);
    }

    [Fact]
    public void RefreshKeepsTheShareOfAnEarlierMaximum()
    {
        var sheet = _room.Monster().Attr;
        sheet.SetHp(2000);
        sheet.RefreshMaxHP(new FFactor(4000, 1));
        Assert.Equal(5000, sheet.HP);
        sheet.RefreshMaxHP(FFactor.zero);
        Assert.Equal(10000, sheet.HP);
    }
}
