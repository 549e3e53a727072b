/*
 * Writes three random behaviour trees as XML text and switches the AI of heroes on and off during
 * a battle. The trees share one layout from CreateTree and differ in the attack call and the drawn
 * numbers. StopRandomEvents switches the AI off for all heroes, whatever TriggerRandomEvents did
 * before.
 */
namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds behaviour trees for monsters, summons and AI-controlled heroes.</summary>
public sealed class BehaviorTreeGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Minds";

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        content["Ai/Monster.xml"] = CreateTree("Action_MonsterRandomFreeSkill(100, 600)", random);
        content["Ai/default.xml"] = CreateTree("Action_MonsterUseSkill(0, 100, 600)", random);
        // The file name must match autoFightAI of the job in BasicContentGenerator.
        content["Ai/Player/Hero.xml"] = CreateTree("Action_HeroAttack(100, 600, 0)", random);
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        // A switch is sent for one random hero; 60 percent of these turn the AI on, so it tends to
        // be on more than off.
        if (random.RollPercentChance(1))
            battle.Arena.SendCommand(battle.Heroes[random.NextBelow(battle.Heroes.Count)].GetSeat(),
                new ToggleAIFrame { IsToggle = random.RollPercentChance(60) });
    }

    public void StopRandomEvents(RandomBattleRun battle)
    {
        foreach (var hero in battle.Heroes)
            battle.Arena.SendCommand(hero.GetSeat(), new ToggleAIFrame { IsToggle = false });
    }

    private static string CreateTree(string attack, RandomSource random)
    {
        // A selector takes the first branch that succeeds, so the order matters. The first branch
        // searches and waits if there is still no target; with a target its condition fails and
        // the attack branch is tried, limited by distance and chance. Up to two pause branches
        // follow, and approaching the target comes last as the fallback. The numbers are drawn
        // while the text is built and then stay fixed in the tree.
        return $$"""
            <tree><loop><selector>
              <sequence>
                <action call="Action_SearchTarget({{random.Choose("Nearest", "LowHp", "HighHp", "Hurt")}}, 0, {{ChooseFlag()}}, {{ChooseFlag()}})"/>
                <condition call="Condition_HasTarget()" is="false"/>
                <action call="Action_KeepStill(100, 300, 0)"/><wait/>
              </sequence>
              <sequence>
                <condition call="Condition_DistanceByXZ()" below="{{random.NextInRange(15000, 60000)}}"/>
                <condition call="Condition_GetRandomRange(0, 100)" below="{{random.NextInRange(40, 100)}}"/>
                <action call="{{attack}}"/><wait/>
              </sequence>
              {{string.Concat(random.CreateArray(0, 2, CreateMoveBranch))}}
              <sequence><action call="Action_Near(200, 700, {{ChooseFlag()}}, 12000, 5000, 5000)"/><wait/></sequence>
            </selector></loop></tree>
            """;

        // Written out in lower case because a formatted bool would give "True".
        string ChooseFlag() => random.RollPercentChance(50) ? "true" : "false";
        string ChoosePauseAction() => random.Choose(
            "Action_Rest(50, 300)", "Action_OT()", "Action_Escape(100, 600, 50000, Back, XFirst)", "Action_FaceTarget()", "Action_KeepStill(50, 300, 0)");
        // The threshold of 10 to 50 against a random number up to 100 lets the pause through in
        // roughly that percentage of attempts, so later branches still get their turn.
        string CreateMoveBranch() => $"""
            <sequence>
              <condition call="Condition_GetRandomRange(0, 100)" below="{random.NextInRange(10, 50)}"/>
              <action call="{ChoosePauseAction()}"/><wait/>
            </sequence>
            """;
    }
}
