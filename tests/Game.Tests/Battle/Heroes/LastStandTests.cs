namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Tests the last stand of a hero, which protects the last 10 percent of the HP. All HP in the test data are relative to this line.</summary>
public class LastStandTests
{
    private readonly Arena _arena = new();

    private BattleHero Hero => _arena.Hero;
    private int Line => Hero.Attr.GetMaxHp() / 10;

    [Theory]
    [InlineData(500, 600, 0, true)]
    [InlineData(0, 5000, 0, true)]
    [InlineData(-500, 100, -600, false)]
    [InlineData(-500, 5000, -500, true)] // for example after poison has taken the HP below the line
    public void HitThatCrossesLineOrKillsStartsLastStand(int hp, int damage, int remainingHp, bool isCast)
    {
        Hero.Attr.SetHp(Line + hp);
        new TestHit(damage).Apply(TestHit.CreateDummy(_arena, 6), Hero);
        Assert.Equal(Line + remainingHp, Hero.Attr.HP);
        _arena.RunSteps();
        Assert.Equal(isCast, Hero.SkillController.IsInSkillAction());
    }

    [Fact]
    public void ComboProtectionDoesNotInterruptLastStand()
    {
        int percent = Hero.Attr.GetMaxHp() / 100;
        (Hero.ProtectType, Hero.StandProtectData) = (ProtectType.Pvp, new StandProtectData(200, 0, null));
        Hero.Attr.SetHp(32 * percent);
        var attacker = TestHit.CreateDummy(_arena, 6);
        foreach (int damage in new[] { 4, 14, 10 }) // the last hit reaches both the limit of the combo protection (12 %) and the line of the last stand (10 %)
            new TestHit(damage * percent).Apply(attacker, Hero);
        _arena.RunSteps();
        Assert.True(Hero.SkillController.IsInSkillAction());
    }

    [Theory]
    [InlineData(2000, 1900)]
    [InlineData(50, 0)]
    [InlineData(-500, -500)]
    public void HitDuringLastStandNeitherHealsNorGoesBelowLine(int hp, int remainingHp)
    {
        Hero.SetIsGuiXi(true, Hero.GetGuiXiSkill());
        Hero.Attr.SetHp(Line + hp);
        int reportedChange = 0;
        Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaHpChange, (_, args) => reportedChange = args[0].Int);
        Hero.CanCheckGuiXiAttack = true;
        Hero.Attr.ChangeHp(-100, 0, default, false, true, false);
        Assert.Equal((Line + remainingHp, remainingHp - hp), (Hero.Attr.HP, reportedChange));
    }

    [Fact]
    public void LastStandEndsIfItsSkillGoesOnCooldownWithoutBeingCast()
    {
        var attacker = TestHit.CreateDummy(_arena, 6);
        Hero.SetIsGuiXi(true, Hero.GetGuiXiSkill());
        Hero.ForceEnterSkillCD(0);
        Hero.Attr.SetHp(Line);
        new TestHit(100).Apply(attacker, Hero);
        new TestHit(100).Apply(attacker, Hero);
        Assert.Equal((false, Line - 100), (Hero.IsGuiXi, Hero.Attr.HP));
    }
}
