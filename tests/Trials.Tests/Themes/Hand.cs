namespace Frameward.Trials.Tests.Themes;

/// <summary>The player of this client, who holds the stick and switches the agent on and off.</summary>
public sealed class Hand : ITheme
{
    public void Write(TrialContent content, Dice dice) { }

    public void Act(TrialBattle battle, Dice dice)
    {
        if (dice.Percent(4))
            BattleManager.Instance.ActorMove(new Vec2(dice.Between(-1, 1), dice.Between(-1, 1)));
        if (dice.Percent(2))
            BattleManager.Instance.SetAutoFight(dice.Percent(40));
    }
}
