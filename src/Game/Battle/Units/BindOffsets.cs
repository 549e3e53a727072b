using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Units;

/// <summary>Where the points of a model are, as far as the simulation is concerned: a fixed table, since only a display knows the real pose.</summary>
public static class BindOffsets
{
    private const string FileName = "BindOffsets";

    /// <summary>By model and point: world units from the feet of a model that looks along +x.</summary>
    private static Dictionary<string, Dictionary<string, float[]?>?>? _offsetsByModel;

    private static readonly List<(string Model, string Bind)> _reportedPoints = [];

    /// <summary>The way from a unit's position to a point of its model, as the unit is turned and scaled now.</summary>
    public static FVector3 GetOffset(BattleUnit unit, string bind)
    {
        if (bind == nameof(AttachPoint.Orign))
            return FVector3.zero;
        var data = unit.UnitData;
        var offset = FindOffset(data?.JobConfigData?.modelResId ?? data?.MonsterData?.resId ?? data?.summonData?.resId ?? data?.PetConfig?.resId ?? "", bind);
        var scale = unit.GetScale();
        return new FVector3(ScaleLength(offset.x * unit.GetFaceDirection(), scale.x), ScaleLength(offset.y, scale.y), ScaleLength(offset.z, scale.z));

        static int ScaleLength(int length, int scale) => length * new FInt(scale).factor;
    }

    /// <summary>Lets the next battle read the table anew.</summary>
    public static void Clear()
    {
        _offsetsByModel = null;
        _reportedPoints.Clear();
    }

    /// <summary>A point that the table lacks is reported once, and lies at the feet.</summary>
    private static FVector3 FindOffset(string model, string bind)
    {
        if ((_offsetsByModel ??= LoadOffsets()).GetValueOrDefault(model)?.GetValueOrDefault(bind) is [var x, var y, var z])
            return new FVector3(x, y, z);
        if (!_reportedPoints.Contains((model, bind)))
        {
            _reportedPoints.Add((model, bind));
            GameLog.LogError($"{FileName} has no {bind} for the model {model}");
        }
        return FVector3.zero;
    }

    private static Dictionary<string, Dictionary<string, float[]?>?> LoadOffsets()
    {
        try
        {
            return JsonConvert.DeserializeObject<Dictionary<string, Dictionary<string, float[]?>?>>(ResourcesManager.Instance.LoadConfig(FileName) ?? "") ?? [];
        }
        catch (JsonException error)
        {
            GameLog.LogError($"{FileName} cannot be read: {error.Message}");
            return [];
        }
    }
}
