/*
 * Writes three behaviour trees as XML whose calls are found by reflection on MainAgent. Methods
 * are sorted into actions and conditions by name prefix, and the local functions of AddContent
 * turn them into call text with random arguments. A new method with one of these prefixes
 * therefore joins the pool without changes here, but its parameters must suit the values that
 * CreateArgument produces.
 */
using System.Reflection;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Replaces the behaviour trees with trees of random conditions and actions.</summary>
public sealed class RandomBehaviorTreeGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Wits";

    private static readonly MethodInfo[] AgentMethods =
        [.. typeof(MainAgent).GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)];

    /// <summary>
    /// These two fields read AgentMethods, so they must stay below it: static fields are
    /// initialized in the order in which they are written.
    /// </summary>
    private static readonly MethodInfo[] Actions = [.. AgentMethods.Where(method => method.Name.StartsWith("Action_"))];
    private static readonly MethodInfo[] Conditions = [.. AgentMethods.Where(method => method.Name.StartsWith("Condition_"))];

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        // Each name gets its own random tree. The first branch searches for a target and roams
        // while there is none, the random branches follow, and the last one approaches the target
        // when no earlier branch succeeds.
        foreach (string name in (string[])["Monster", "default", "Player/Hero"])
            content[$"Ai/{name}.xml"] = $"""
                <tree><loop><selector>
                  <sequence>
                    <action call="{CreateCall(Actions.Single(action => action.Name == nameof(MainAgent.Action_SearchTarget)))}"/>
                    <condition call="Condition_HasTarget()" is="false"/>
                    <action call="Action_RandomRoam(100, 300)"/><wait/>
                  </sequence>
                  {string.Join("\n  ", random.CreateArray(8, 14, CreateBranch))}
                  <sequence><action call="Action_Near(200, 700, false, 12000, 5000, 5000)"/><wait/></sequence>
                </selector></loop></tree>
                """;

        // The leading range check lets a branch run only some of the time, so that one branch does
        // not keep the later ones from being reached.
        string CreateBranch() => $"""
            <sequence>
              <condition call="Condition_GetRandomRange(0, 100)" below="{random.Choose(10, 30)}"/>
              {(random.RollPercentChance(60) ? CreateCondition() : "")}
              <action call="{CreateCall(random.ChooseByStableHash(Actions, action => action.Name))}"/>{(random.RollPercentChance(50) ? "<wait/>" : "")}
            </sequence>
            """;

        string CreateCondition()
        {
            // The choice is keyed by name because reflection does not guarantee the order of
            // methods.
            var condition = random.ChooseByStableHash(Conditions, condition => condition.Name);
            // The return type decides the test: "is" for a bool, "not" with a member name for an
            // enum, and a numeric comparison for the rest.
            string test = condition.ReturnType == typeof(bool) ? $"""is="{random.Choose("true", "false")}" """
                : condition.ReturnType.IsEnum ? $"""not="{ChooseMember(condition.ReturnType)}" """
                : $"""{random.Choose("below", "above")}="{random.Choose("1", "3", "50", "20000")}" """;
            return $"""<condition call="{CreateCall(condition)}" {test}/>""";
        }

        string CreateCall(MethodInfo method) => $"{method.Name}({string.Join(", ", method.GetParameters().Select(CreateArgument))})";

        string CreateArgument(ParameterInfo parameter)
        {
            // The name is lowercased because the comparisons below use lowercase text, so a
            // parameter btName matches "btname".
            var (type, name) = (parameter.ParameterType, parameter.Name!.ToLowerInvariant());
            if (type == typeof(bool))
                return random.Choose("true", "false");
            if (type.IsEnum)
                return ChooseMember(type);
            if (type == typeof(string))
                return name == "btname" ? random.Choose("Monster", "default") : random.Choose("mood", "grudge");
            // The first matching arm wins, so exact names come before the partial ones. A name
            // such as "buffid" is not equal to "id" and gets a buff id, while one with both
            // "skill" and "config" gets 0.
            int number = name switch
            {
                "min" => 100,
                "max" => 500,
                "slotid" => random.Choose(0, 1, 2),
                "id" => 0,
                _ when name.Contains("buff") => content.ChooseId<BuffConfig>(random),
                _ when name.Contains("skill") => 0,
                _ when name.Contains("monster") || name.Contains("config") => MonsterGenerator.FirstMonsterId
                    + random.NextBelow(MonsterGenerator.MonsterTypeCount),
                _ when name.Contains("dis") || name.Contains("delta") || name.Contains("random") => random.Choose(5000, 20000),
                _ => random.NextBelow(4),
            };
            return $"{number}";
        }

        string ChooseMember(Type type) => random.ChooseByStableHash(Enum.GetNames(type), name => name);
    }
}
