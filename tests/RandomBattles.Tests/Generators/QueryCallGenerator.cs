using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>
/// Calls query methods that the scripts and the UI use, and adds their results to the digest. This detects changes to data that is not part of the snapshots.
/// </summary>
public sealed class QueryCallGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Questions";

    private const int Interval = 40, MethodPercent = 20;

    // Methods whose results are not reproducible: GetBattleDisplayDelay returns a random number, and the result of GetDebugPrint changes whenever a public
    // field or property is added to BattleAttribute.
    private static readonly string[] ExcludedMethodNames = [nameof(BattleManager.GetBattleDisplayDelay), nameof(BattleAttribute.GetDebugPrint)];

    private static readonly string[] QueryPrefixes = ["Get", "Is", "Has", "Can", "Check", "Contains"];

    // The classes whose query methods are called. Each function returns the instance to use for a given hero, or null for a static class.
    private static readonly (Type Place, Func<BattleHero, object?> Asked)[] QueryTargets =
    [
        (typeof(PandoraSystem), _ => null), (typeof(BattleManager), _ => BattleManager.Instance),
            (typeof(BattleStatistics), _ => BattleMain.Instance.Statistics),
        (typeof(PlayerData), hero => hero.PlayerData), (typeof(BattleHero), hero => hero), (typeof(BattleAttribute), hero => hero.Attr),
    ];

    private static readonly (MethodInfo Method, Func<BattleHero, object?> Asked)[] QueryMethods = [.. QueryTargets.SelectMany(place => place.Place
        .GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly)
        .Where(method => method.ReturnType != typeof(void) && !ExcludedMethodNames.Contains(method.Name) && Array.Exists(QueryPrefixes, method.Name.StartsWith))
        .OrderBy(method => method.ToString(), StringComparer.Ordinal)
        .Select(method => (method, place.Asked)))];

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        int number = random.NextSeed();
        content.Level.rankConditions = [.. Enum.GetValues<RANK_CONDITION>()
            .Select(kind => new LevelConfig.RankCondition { type = (int)kind, value = new RandomSource(number, $"{kind}").NextBelow(50) })];
    }

    /// <summary>Calls query methods with random arguments at regular intervals. Each battle calls only some of the methods.</summary>
    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        if (battle.Arena.StepCount % Interval != 0)
            return;
        int number = random.NextBelow(1000);
        foreach (var (method, target) in QueryMethods)
        {
            // Use separate random sources for each method, so that adding a method does not change how the others are called.
            if (!new RandomSource(battle.Content.Number, method.Name).RollPercentChance(MethodPercent))
                continue;
            var methodRandom = new RandomSource(number, method.Name);
            var hero = battle.Heroes[methodRandom.NextBelow(battle.Heroes.Count)];
            object?[] arguments = [.. method.GetParameters().Select(parameter => CreateArgument(parameter, battle, hero, methodRandom))];
            int errors = battle.Arena.Errors.Count;
            // Call the method even if its result is not recorded, because the call can advance the battle's random number generator.
            string result = $"{method.Name}: {CallAndFormatResult(method, target(hero), arguments)}";
            battle.Digest?.Add(result);
            // Ignore errors caused by random arguments.
            battle.Arena.Errors.RemoveRange(errors, battle.Arena.Errors.Count - errors);
        }
    }

    private static string CallAndFormatResult(MethodInfo method, object? target, object?[] arguments)
    {
        if (!method.IsStatic && target == null)
            return "nobody to ask";
        try
        {
            return FormatValue(method.Invoke(target, arguments));
        }
        catch (TargetInvocationException e)
        {
            return e.InnerException!.GetType().Name;
        }
    }

    private static object? CreateArgument(ParameterInfo parameter, RandomBattleRun battle, BattleHero hero, RandomSource random)
    {
        var (type, name) = (parameter.ParameterType, parameter.Name!.ToLowerInvariant());
        if (type.IsByRef)
            return null;
        if (type == typeof(int))
            return name.StartsWith("main") ? random.NextInRange(1, 6) : ScriptCallGenerator.CreateNumberArgument(name, battle, random);
        if (type == typeof(ulong))
            return name.Contains("role") ? hero.GetRoleId() : hero.GetUid();
        if (type.IsEnum)
            return Enum.ToObject(type, random.ChooseEnumValue(type));
        if (type == typeof(bool))
            return random.RollPercentChance(50);
        if (type == typeof(int[]))
            return (int[])[ScriptCallGenerator.CreateNumberArgument(name, battle, random)];
        if (typeof(BattleUnit).IsAssignableFrom(type))
            return type.IsInstanceOfType(hero) ? hero : null;
        return type.IsValueType ? Activator.CreateInstance(type) : null;
    }

    private static string FormatValue(object? returnValue) => returnValue switch
    {
        null => "nothing",
        BattleEntity entity => $"entity {entity.EntityIndex}",
        string text => text,
        IEnumerable all => $"[{string.Join(", ", all.Cast<object?>().Select(FormatValue))}]",
        IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
        LevelScoreRank rank => $"{rank.rankType} {rank.rankValue} {rank.isSuccess}",
        ValueType value => $"{value}",
        _ => returnValue.GetType().Name,
    };
}
