using Frameward.Game.Shell.LuaHost;
using ParamAnalysis = Frameward.Game.Config.Tables.Skills.BattlePandoraScriptConfig.ParamAnalysis;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Lists the resources, buffs and monsters that a battle script uses, for the debug log.</summary>
public static class ParsePandoraConfig
{
    /// <summary>Logs and returns the names and types of the resources that a battle script uses.</summary>
    public static string[] GetAllRes(BattlePandoraConfig config)
    {
        GameLuaBridge.ParsePandoraConfig(config.id);
        string[] lines = Array.ConvertAll(config.resNames ?? [], static one =>
            FormattableString.Invariant($"[ {one.res} ]  type  :{one.type}   resType : {one.resType}  isForceShow :{one.isForceShow}"));
        foreach (string line in lines)
            GameLog.Log(line);
        return lines;
    }

    /// <summary>Logs the buffs and monsters referenced by a battle script's parameters. Stops at the first parameter that refers to skills.</summary>
    public static void ParsePandora(IReadOnlyList<int> values, ParamAnalysis[]? paramAnalysisList)
    {
        foreach (var analysis in paramAnalysisList ?? [])
        {
            var ids = PointByPoint(values, analysis, out var kind);
            if (kind == PandoraValueType.SkillId)
                return;
            foreach (int id in ids)
                GameLog.Log((kind == PandoraValueType.Buff ? "Buff  -- id : " : "怪物  -- id : ") + id);
        }
    }

    /// <summary>Extracts the buff, monster or skill ids from <paramref name="values"/>, as specified by <paramref name="paramAnalysis"/>.</summary>
    public static List<int> PointByPoint(IReadOnlyList<int> values, ParamAnalysis paramAnalysis, out PandoraValueType kind)
    {
        bool areIds = (PandoraValueType)paramAnalysis.type is PandoraValueType.Buff or PandoraValueType.Monster or PandoraValueType.SkillId;
        kind = areIds ? (PandoraValueType)paramAnalysis.type : 0;
        return areIds ? ParsePandoraValue(values, paramAnalysis) : [];
    }

    /// <summary>Returns the parameter values at the indices given by <paramref name="paramAnalysis"/>. Out-of-range indices are ignored.</summary>
    public static List<int> ParsePandoraValue(IReadOnlyList<int> values, ParamAnalysis paramAnalysis)
    {
        int step = paramAnalysis.arrayLength, count = step == 0 ? 1 : paramAnalysis.arrayLengthSite;
        List<int> selected = [];
        long place = paramAnalysis.site - 1L;
        for (int i = 0; i < count && (step < 0 ? place >= 0 : place < values.Count); i++, place += step)
            if (place >= 0 && place < values.Count)
                selected.Add(values[(int)place]);
        return selected;
    }
}
