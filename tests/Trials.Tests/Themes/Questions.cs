using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Frameward.Trials.Tests.Themes;

/// <summary>What scripts and the interface can ask, while the battle goes on. The answers belong to what it leads to: no snapshot holds the counts.</summary>
public sealed class Questions : ITheme
{
    private const int Interval = 40, Share = 20;

    // One answers by the clock of the display, the other with whatever fields the code has.
    private static readonly string[] LeftOut = [nameof(BattleManager.GetBattleDisplayDelay), nameof(BattleAttribute.GetDebugPrint)];

    private static readonly string[] Beginnings = ["Get", "Is", "Has", "Can", "Check", "Contains"];

    // Where they can be asked, and whom: each is asked about one hero after the other.
    private static readonly (Type Place, Func<BattleHero, object?> Asked)[] Places =
    [
        (typeof(PandoraSystem), _ => null), (typeof(BattleManager), _ => BattleManager.Instance), (typeof(BattleStatistics), _ => BattleMain.Instance.Statistics),
        (typeof(PlayerData), hero => hero.PlayerData), (typeof(BattleHero), hero => hero), (typeof(BattleAttribute), hero => hero.Attr),
    ];

    private static readonly (MethodInfo Method, Func<BattleHero, object?> Asked)[] All = [.. Places.SelectMany(place => place.Place
        .GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly)
        .Where(method => method.ReturnType != typeof(void) && !LeftOut.Contains(method.Name) && Array.Exists(Beginnings, method.Name.StartsWith))
        .OrderBy(method => method.ToString(), StringComparer.Ordinal)
        .Select(method => (method, place.Asked)))];

    public void Write(TrialContent content, RandomSource dice)
    {
        int number = dice.Float();
        content.Level.rankConditions = [.. Enum.GetValues<RANK_CONDITION>()
            .Select(kind => new LevelConfig.RankCondition { type = (int)kind, value = new RandomSource(number, $"{kind}").Below(50) })];
    }

    /// <summary>Whether a question is asked in a battle at all depends on its name: a new one leaves most battles as they are.</summary>
    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (battle.Arena.StepsRun % Interval != 0)
            return;
        int number = dice.Below(1000);
        foreach (var (method, asked) in All)
        {
            if (!new RandomSource(battle.Content.Number, method.Name).Percent(Share))
                continue;
            var own = new RandomSource(number, method.Name);
            var hero = battle.Heroes[own.Below(battle.Heroes.Count)];
            object?[] about = [.. method.GetParameters().Select(parameter => Argument(parameter, battle, hero, own))];
            int errors = battle.Arena.Errors.Count;
            string told = $"{method.Name}: {Answer(method, asked(hero), about)}"; // also where nobody takes it down: an answer can draw
            battle.Digest?.Add(told);
            // A question that makes no sense is told in the log.
            battle.Arena.Errors.RemoveRange(errors, battle.Arena.Errors.Count - errors);
        }
    }

    private static string Answer(MethodInfo method, object? asked, object?[] about)
    {
        if (!method.IsStatic && asked == null)
            return "nobody to ask";
        try
        {
            return Show(method.Invoke(asked, about));
        }
        catch (TargetInvocationException e)
        {
            return e.InnerException!.GetType().Name;
        }
    }

    private static object? Argument(ParameterInfo parameter, TrialBattle battle, BattleHero hero, RandomSource dice)
    {
        var (type, name) = (parameter.ParameterType, parameter.Name!.ToLowerInvariant());
        if (type.IsByRef)
            return null;
        if (type == typeof(int))
            return name.StartsWith("main") ? dice.Between(1, 6) : Calls.Number(name, battle, dice);
        if (type == typeof(ulong))
            return name.Contains("role") ? hero.GetRoleId() : hero.GetUid();
        if (type.IsEnum)
            return Enum.ToObject(type, dice.Member(type));
        if (type == typeof(bool))
            return dice.Percent(50);
        if (type == typeof(int[]))
            return (int[])[Calls.Number(name, battle, dice)];
        if (typeof(BattleUnit).IsAssignableFrom(type))
            return type.IsInstanceOfType(hero) ? hero : null;
        return type.IsValueType ? Activator.CreateInstance(type) : null;
    }

    private static string Show(object? answer) => answer switch
    {
        null => "nothing",
        BattleEntity entity => $"entity {entity.EntityIndex}",
        string text => text,
        IEnumerable all => $"[{string.Join(", ", all.Cast<object?>().Select(Show))}]",
        IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
        LevelScoreRank rank => $"{rank.rankType} {rank.rankValue} {rank.isSuccess}",
        ValueType value => $"{value}",
        _ => answer.GetType().Name,
    };
}
