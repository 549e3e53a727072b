using System.Reflection;

namespace Frameward.Trials.Tests.Themes;

/// <summary>Behaviour trees that ask and do whatever a tree can.</summary>
public sealed class Wits : ITheme
{
    private static readonly MethodInfo[] All = [.. typeof(MainAgent).GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)];

    private static readonly MethodInfo[] Actions = [.. All.Where(method => method.Name.StartsWith("Action_"))];
    private static readonly MethodInfo[] Conditions = [.. All.Where(method => method.Name.StartsWith("Condition_"))];

    public void Write(TrialContent content, RandomSource dice)
    {
        foreach (string name in (string[])["Monster", "default", "Player/Hero"])
            content[$"Ai/{name}.xml"] = $"""
                <tree><loop><selector>
                  <sequence>
                    <action call="{Call(Actions.Single(action => action.Name == nameof(MainAgent.Action_SearchTarget)))}"/>
                    <condition call="Condition_HasTarget()" is="false"/>
                    <action call="Action_RandomRoam(100, 300)"/><wait/>
                  </sequence>
                  {string.Join("\n  ", dice.Some(8, 14, Branch))}
                  <sequence><action call="Action_Near(200, 700, false, 12000, 5000, 5000)"/><wait/></sequence>
                </selector></loop></tree>
                """;

        string Branch() => $"""
            <sequence>
              <condition call="Condition_GetRandomRange(0, 100)" below="{dice.OneOf(10, 30)}"/>
              {(dice.Percent(60) ? Question() : "")}
              <action call="{Call(dice.ByName(Actions, action => action.Name))}"/>{(dice.Percent(50) ? "<wait/>" : "")}
            </sequence>
            """;

        string Question()
        {
            var asked = dice.ByName(Conditions, condition => condition.Name);
            string test = asked.ReturnType == typeof(bool) ? $"""is="{dice.OneOf("true", "false")}" """
                : asked.ReturnType.IsEnum ? $"""not="{Member(asked.ReturnType)}" """
                : $"""{dice.OneOf("below", "above")}="{dice.OneOf("1", "3", "50", "20000")}" """;
            return $"""<condition call="{Call(asked)}" {test}/>""";
        }

        string Call(MethodInfo method) => $"{method.Name}({string.Join(", ", method.GetParameters().Select(Argument))})";

        string Argument(ParameterInfo parameter)
        {
            var (type, name) = (parameter.ParameterType, parameter.Name!.ToLowerInvariant());
            if (type == typeof(bool))
                return dice.OneOf("true", "false");
            if (type.IsEnum)
                return Member(type);
            if (type == typeof(string))
                return name == "btname" ? dice.OneOf("Monster", "default") : dice.OneOf("mood", "grudge");
            int number = name switch
            {
                "min" => 100,
                "max" => 500,
                "slotid" => dice.OneOf(0, 1, 2),
                "id" => 0,
                _ when name.Contains("buff") => content.AnyId<BuffConfig>(dice),
                _ when name.Contains("skill") => 0,
                _ when name.Contains("monster") || name.Contains("config") => Crowd.First + dice.Below(Crowd.Kinds),
                _ when name.Contains("dis") || name.Contains("delta") || name.Contains("random") => dice.OneOf(5000, 20000),
                _ => dice.Below(4),
            };
            return $"{number}";
        }

        string Member(Type type) => dice.ByName(Enum.GetNames(type), name => name);
    }
}
