using static Frameward.Game.Tests.Battle.Buffs.BuffYard;

namespace Frameward.Game.Tests.Battle.Buffs;

public class ShieldTests
{
    private readonly BuffYard _yard = new();

    private ShieldControl Shields => _yard.Owner.ShieldController;

    [Theory]
    [InlineData(500, 100, 1200, 700, 0)]
    [InlineData(500, 100, 300, 0, 200)]
    [InlineData(1000, 50, 1200, 600, 400)]
    [InlineData(1000, 200, 300, 0, 400)]
    public void AShieldTakesItsShare(int points, int percent, int damage, int lost, int left)
    {
        Add(points, percent);
        _yard.Change(-damage);
        Assert.Equal((lost, left), (_yard.Lost, Shields.AllShieldHP));
    }

    [Fact]
    public void CapsComeBeforeShieldsAndTheOldestShieldBreaksFirst()
    {
        var heard = Listen(_yard.Owner, BATTLE_UNIT_EVENT.OnLuaShieldRemove);
        int first = Add(300), second = Add(500);
        foreach (int cap in new[] { 300, 0, 60 })
            _yard.Owner.ProtectControl.AddProtect(cap);
        _yard.Change(-8000);
        Assert.Equal((0, 200, true, 0), (_yard.Lost, Shields.AllShieldHP, Shields.IsShield(first), heard.Count));
        _yard.Steps();
        Assert.Equal((false, true, 1), (Shields.IsShield(first), Shields.IsShield(second), heard.Count));

        _yard.Owner.ForceKill();
        Assert.Equal((true, 0, 2), (_yard.Owner.IsDead(), Shields.AllShieldHP, heard.Count));
    }

    [Fact]
    public void ToppingUpKeepsTheLimitAndRestartsTheTime()
    {
        int shield = Add(100, life: 320);
        _yard.Steps(9);
        Assert.Equal(shield, Shields.AddShield(shield, 100, 100, 0, 150, default, 0));
        _yard.Steps(9);
        Assert.Equal(150, Shields.AllShieldHP);
        _yard.Steps();
        Assert.False(Shields.IsShield(shield));
    }

    [Theory]
    [InlineData(false, 3900, 2900 + 100)]
    [InlineData(true, 1000, 0)]
    public void HealingAboveTheLineBecomesAShieldThatGoesWithItsCreator(bool bySelf, int lost, int points)
    {
        var creators = _yard.Owner.ShieldCreatorController;
        int creator = creators.AddShieldCreator(60, 100, 1, 100, 0, 50, false, true, default, 0);
        creators.AddShieldCreator(90, 100, 0, 100, 0, 50, true, true, default, 0);
        _yard.Change(-5000);
        _yard.Change(4000, bySelf ? _yard.Owner : null);
        Assert.Equal((lost, points), (_yard.Lost, Shields.AllShieldHP));
        creators.RemoveShieldCreator(creator);
        Assert.Equal(0, Shields.AllShieldHP);
    }

    private int Add(int points, int percent = 100, int life = 0) => Shields.AddShield(0, points, percent, life, points, default, 0);
}
