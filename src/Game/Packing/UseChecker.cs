/*
 * Warns of hits, hit numbers and timelines that nothing refers to, and of timelines that strike
 * with the hit of another skill. Check goes through them in turn and adds what it finds to the
 * caller's list. A record counts as unused only if neither the names gathered from the fields nor
 * the scripts mention it, and Few drops a kind with too many of them. For hits, AddStranger looks
 * for the timeline entry that names the wrong one, which is a better place for the warning than
 * the hit itself.
 */
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Packing;

/// <summary>Looks for the links of an attack that nothing leads to: timelines, hits and their numbers. Mostly a copy still names what the original did.</summary>
internal sealed class UseChecker(IReadOnlyCollection<(string File, JToken? Source, object Record)> records, FieldChecker fields, ScriptChecker scripts)
{
    /// <summary>
    /// Ids are kept as text, as IsUnused looks them up. An empty set switches its test off, as
    /// otherwise every record of the kind would seem unused.
    /// </summary>
    private readonly HashSet<string> _hits = fields.NamesOf(typeof(BattleEffectConfig), except: typeof(BattleHurtDisplayConfig)), _numbers = fields.NamesOf(typeof(BattleEffectAttrConfig)),
        _timelines = fields.NamesOf(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON);

    /// <summary>Whoever keeps more of a kind unused has a stock of them, and means it.</summary>
    private const int MostForgotten = 9;

    public void Check(List<SourceMistake> mistakes)
    {
        foreach (var (file, source, _) in Few((_, record) => record is BattleEffectAttrConfig numbers && IsUnused(_numbers, numbers.id)))
            Add(file, source, nameof(BattleEffectAttrConfig.id), "no hit has these numbers");
        // The hit itself is reported only if AddStranger has found no timeline to blame, so each
        // gets one warning.
        foreach (var (file, source, hit) in Few((_, record) => record is BattleEffectConfig hit && IsUnused(_hits, hit.id)))
            if (!AddStranger((BattleEffectConfig)hit))
                Add(file, source, nameof(BattleEffectConfig.id), "nobody strikes with this hit");
        // These hits are in use somewhere, so they are reported only where AddStranger finds a
        // culprit, and its result is not needed.
        if (LostToOthers() is { Count: > 0 } lost)
        {
            // Skills on both sides prove nothing and are taken out of both. The shared ones must
            // be gathered before either set shrinks: heroes 1 and 2 with monsters 2 and 3 share 2,
            // which leaves 1 against 3.
            HashSet<int> heroes = [.. Records<JobSkillConfig>().Select(skill => skill.skillId)], monsters = SkillsOfMonsters(), shared = [.. heroes.Intersect(monsters)];
            heroes.ExceptWith(shared);
            monsters.ExceptWith(shared);
            foreach (var hit in lost)
                if (heroes.Contains(hit.skillID) || monsters.Contains(hit.skillID))
                    AddStranger(hit, heroes.Contains(hit.skillID) ? monsters : heroes);
        }
        foreach (var (file, source, _) in Few((name, record) => record is SkillActionDataBase && _timelines.Count > 0 && !_timelines.Contains(name) && !scripts.Says(name)))
            Add(file, source, nameof(SkillActionDataBase.name), "no skill plays this timeline");

        void Add(string file, JToken? source, string path, string text) => new SourceChecker(file, mistakes) { Warns = true }.Add(source!, [(path, text)]);

        // Where the timeline of a hit's skill names the hit of another skill instead.
        bool AddStranger(BattleEffectConfig hit, HashSet<int>? skills = null)
        {
            // The timelines played by the rows whose initialId is the skill of this hit. File
            // names are compared with them without folder and extension.
            HashSet<string?> names = [.. Records<SkillConfig>().Where(skill => skill.initialId == hit.skillID).Select(skill => skill.skillActon)];
            // Without skills, the comparison yields null, which is not false, so the hits of every
            // other skill count. With skills, only hits of those do.
            HashSet<int> others = [.. Records<BattleEffectConfig>().Where(other => other.skillID != hit.skillID && skills?.Contains(other.skillID) != false).Select(other => other.id)];
            foreach (var (file, source, record) in records)
                if (record is SkillActionDataBase timeline && names.Contains(Path.GetFileNameWithoutExtension(file)))
                    foreach (var (path, other) in TimelineChecker.HitsOf(timeline))
                        if (others.Contains(other))
                        {
                            Add(file, source, path, $"{other} is a hit of another skill, and this one does not strike with its own, {hit.id}");
                            // Stops at the first match, so one hit causes one warning even if
                            // several timelines are wrong.
                            return true;
                        }
            return false;
        }
    }

    /// <summary>
    /// Monsters name rows by id, while hits and hero skills go by initialId, so ids are translated:
    /// a monster with skill 12, whose row has initialId 10, yields 10.
    /// </summary>
    private HashSet<int> SkillsOfMonsters()
    {
        HashSet<int> ids = [.. Records<MonsterConfig>().SelectMany(monster => (int[])[monster.attackSkillID, .. monster.skillIDs ?? []])];
        return [.. Records<SkillConfig>().Where(skill => ids.Contains(skill.id)).Select(skill => skill.initialId)];
    }

    /// <summary>Hits that others strike with, but not the skill that they were made for. Monsters may well share theirs, but then none takes that of a hero.</summary>
    private List<BattleEffectConfig> LostToOthers()
    {
        // Of several hits with one id the first is kept, as ToDictionary throws on a repeated key.
        var hits = Records<BattleEffectConfig>().DistinctBy(hit => hit.id).ToDictionary(hit => hit.id);
        HashSet<string> played = [], pairs = [];
        foreach (var skill in Records<SkillConfig>())
        {
            played.Add(skill.skillActon ?? "");
            pairs.Add($"{skill.skillActon}/{skill.initialId}");
        }
        HashSet<int> striking = []; // skills that strike with a hit of their own, if only in a timeline to which another leads
        // A timeline that no row plays speaks for the skill of any hit in it. One that is played
        // does so only if a row of that same skill plays it: if only skill 7 plays "slash", a hit
        // of skill 8 in it does not make 8 a striking skill.
        foreach (var (file, _, record) in records)
            if (record is SkillActionDataBase timeline)
                foreach (var (_, id) in TimelineChecker.HitsOf(timeline))
                    if (hits.TryGetValue(id, out var hit) && Path.GetFileNameWithoutExtension(file) is var name && (!played.Contains(name) || pairs.Contains($"{name}/{hit.skillID}")))
                        striking.Add(hit.skillID);
        // One striking hit clears all hits of its skill. Unused hits are left out, since Check
        // deals with them separately.
        return [.. hits.Values.Where(hit => !striking.Contains(hit.skillID) && !IsUnused(_hits, hit.id))];
    }

    private List<(string File, JToken? Source, object Record)> Few(Func<string, object, bool> isUnused)
    {
        var found = new List<(string File, JToken? Source, object Record)>();
        foreach (var one in records)
            if (isUnused(Path.GetFileNameWithoutExtension(one.File), one.Record))
                found.Add(one);
        // Nine finds are returned, ten give an empty list.
        return found.Count > MostForgotten ? [] : found;
    }

    private bool IsUnused(HashSet<string> used, int id) => used.Count > 0 && !used.Contains($"{id}") && !scripts.Uses($"{id}");

    private IEnumerable<T> Records<T>() => records.Select(one => one.Record).OfType<T>();
}
