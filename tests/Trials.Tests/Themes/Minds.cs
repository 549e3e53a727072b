namespace Frameward.Trials.Tests.Themes;

/// <summary>Behaviour trees for monsters, servants, and heroes who fight by themselves.</summary>
public sealed class Minds : ITheme
{
    public void Write(TrialContent content, RandomSource dice)
    {
        content["Ai/Monster.xml"] = Tree("Action_MonsterRandomFreeSkill(100, 600)", dice);
        content["Ai/default.xml"] = Tree("Action_MonsterUseSkill(0, 100, 600)", dice);
        content["Ai/Player/Hero.xml"] = Tree("Action_HeroAttack(100, 600, 0)", dice);
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (dice.Percent(1))
            battle.Arena.Command(battle.Heroes[dice.Below(battle.Heroes.Count)].GetSeat(), new ToggleAIFrame { IsToggle = dice.Percent(60) });
    }

    public void Calm(TrialBattle battle)
    {
        foreach (var hero in battle.Heroes)
            battle.Arena.Command(hero.GetSeat(), new ToggleAIFrame { IsToggle = false });
    }

    private static string Tree(string attack, RandomSource dice)
    {
        return $$"""
            <tree><loop><selector>
              <sequence>
                <action call="Action_SearchTarget({{dice.OneOf("Nearest", "LowHp", "HighHp", "Hurt")}}, 0, {{Flag()}}, {{Flag()}})"/>
                <condition call="Condition_HasTarget()" is="false"/>
                <action call="Action_KeepStill(100, 300, 0)"/><wait/>
              </sequence>
              <sequence>
                <condition call="Condition_DistanceByXZ()" below="{{dice.Between(15000, 60000)}}"/>
                <condition call="Condition_GetRandomRange(0, 100)" below="{{dice.Between(40, 100)}}"/>
                <action call="{{attack}}"/><wait/>
              </sequence>
              {{string.Concat(dice.Some(0, 2, Move))}}
              <sequence><action call="Action_Near(200, 700, {{Flag()}}, 12000, 5000, 5000)"/><wait/></sequence>
            </selector></loop></tree>
            """;

        string Flag() => dice.Percent(50) ? "true" : "false";
        string Pause() => dice.OneOf(
            "Action_Rest(50, 300)", "Action_OT()", "Action_Escape(100, 600, 50000, Back, XFirst)", "Action_FaceTarget()", "Action_KeepStill(50, 300, 0)");
        string Move() => $"""
            <sequence>
              <condition call="Condition_GetRandomRange(0, 100)" below="{dice.Between(10, 50)}"/>
              <action call="{Pause()}"/><wait/>
            </sequence>
            """;
    }
}
