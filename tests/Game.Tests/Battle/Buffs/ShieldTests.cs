/*
 * Checks how shields soak up damage and how shield creators turn healing into shields. Tests add
 * shields or creators to the fixture's owner, change its HP with negative amounts for damage and
 * positive ones for healing, and compare the HP lost with the shield points left.
 */
using static Frameward.Game.Tests.Battle.Buffs.BuffFixture;

namespace Frameward.Game.Tests.Battle.Buffs;

public class ShieldTests
{
    private readonly BuffFixture _fixture = new();

    private ShieldControl Shields => _fixture.Owner.ShieldController;

    /// <summary>
    /// At 50 percent a shield takes half of 1200, so 600 HP are lost and 400 points remain. At 200
    /// percent it stops all 300 damage but pays 600 points for it.
    /// </summary>
    [Theory]
    [InlineData(500, 100, 1200, 700, 0)]
    [InlineData(500, 100, 300, 0, 200)]
    [InlineData(1000, 50, 1200, 600, 400)]
    [InlineData(1000, 200, 300, 0, 400)]
    public void ShieldAbsorbsConfiguredPercentageOfDamage(int points, int percent, int damage, int lostHp, int remainingPoints)
    {
        AddShield(points, percent);
        _fixture.ChangeHp(-damage);
        Assert.Equal((lostHp, remainingPoints), (_fixture.LostHp, Shields.AllShieldHP));
    }

    [Fact]
    public void DamageCapAppliesBeforeShields()
    {
        var receivedEvents = RecordEvents(_fixture.Owner, BATTLE_UNIT_EVENT.OnLuaShieldRemove);
        int first = AddShield(300), second = AddShield(500);
        foreach (int cap in new[] { 300, 0, 60 })
            _fixture.Owner.ProtectControl.AddProtect(cap);
        // The lowest cap above zero limits the hit to 600, and the cap of 0 is ignored. The first
        // shield gives its 300 and the second another 300, leaving 200. The empty shield is
        // removed, with its event, only on the next step.
        _fixture.ChangeHp(-8000);
        Assert.Equal((0, 200, true, 0), (_fixture.LostHp, Shields.AllShieldHP, Shields.IsShield(first), receivedEvents.Count));
        _fixture.RunSteps();
        Assert.Equal((false, true, 1), (Shields.IsShield(first), Shields.IsShield(second), receivedEvents.Count));

        _fixture.Owner.ForceKill();
        Assert.Equal((true, 0, 2), (_fixture.Owner.IsDead(), Shields.AllShieldHP, receivedEvents.Count));
    }

    [Fact]
    public void ShieldIncreaseRefreshesDuration()
    {
        int shield = AddShield(100, life: 320);
        _fixture.RunSteps(9);
        // Adding 100 to 100 stops at the limit of 150. The life of 0 keeps the original 320 ms but
        // restarts it, so the shield lasts ten steps from here.
        Assert.Equal(shield, Shields.AddShield(shield, 100, 100, 0, 150, default, 0));
        _fixture.RunSteps(9);
        Assert.Equal(150, Shields.AllShieldHP);
        _fixture.RunSteps();
        Assert.False(Shields.IsShield(shield));
    }

    /// <summary>
    /// Of 4000 healing from elsewhere, 1100 reaches the HP and 2900 goes to the shield, which gains
    /// another 100. Healing by the owner itself lands in full and makes no shield.
    /// </summary>
    [Theory]
    [InlineData(false, 3900, 2900 + 100)]
    [InlineData(true, 1000, 0)]
    public void HealingAboveThresholdCreatesShield(bool bySelf, int lostHp, int points)
    {
        var creators = _fixture.Owner.ShieldCreatorController;
        int creator = creators.AddShieldCreator(60, 100, 1, 100, 0, 50, false, true, default, 0);
        creators.AddShieldCreator(90, 100, 0, 100, 0, 50, true, true, default, 0);
        _fixture.ChangeHp(-5000);
        _fixture.ChangeHp(4000, bySelf ? _fixture.Owner : null);
        Assert.Equal((lostHp, points), (_fixture.LostHp, Shields.AllShieldHP));
        creators.RemoveShieldCreator(creator);
        // Points made by a creator go away together with it.
        Assert.Equal(0, Shields.AllShieldHP);
    }

    [Fact]
    public void ShieldCreatorWithoutConversionRateDoesNotStopHealing()
    {
        _fixture.Owner.ShieldCreatorController.AddShieldCreator(50, 0, 0, 100, 0, 50, true, true, default, 0);
        _fixture.ChangeHp(-3000);
        _fixture.ChangeHp(2000);
        Assert.Equal((1000, 0), (_fixture.LostHp, Shields.AllShieldHP));
    }

    /// <summary>
    /// Id 0 asks for a new shield, and the points serve as both amount and limit, so it starts
    /// full.
    /// </summary>
    private int AddShield(int points, int percent = 100, int life = 0) => Shields.AddShield(0, points, percent, life, points, default, 0);
}
