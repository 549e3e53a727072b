/*
 * Validates level rows and battle setups, and yields each problem as a field path with a message,
 * so an empty result means that nothing was found. One public Check judges a LevelConfig by its
 * own values and needs no records. The other takes a BattleSetup, finds its level by id in a
 * dictionary built once from the records, and joins the results of four partial checks: conditions
 * that desync, teams, level values and rooms. The room check compares the setup with the scene
 * files from the outside in, first the room, then the scene, then phases and entities.
 */
using System.Reflection;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.ContentPipeline;

/// <summary>Checks the teams, goals and rooms of levels and battle setups.</summary>
internal sealed class LevelAndBattleSetupChecker(IReadOnlyCollection<object> records)
{
    /// <summary>The maximum number of goals that affect the grade. Each completed goal raises the grade by one.</summary>
    private const int MaxGoalsAffectingGrade = 3;

    /// <summary>
    /// The first level with a given id wins. Without DistinctBy, a repeated id would make
    /// ToDictionary throw during construction, and no setup could be checked.
    /// </summary>
    private readonly Dictionary<int, LevelConfig> _levelsById = records.OfType<LevelConfig>().DistinctBy(level => level.id).ToDictionary(level => level.id);

    /// <summary>
    /// An iterator, so nothing is examined until the caller enumerates it. A level without
    /// rankConditions passes: comparing a null count or length with a number gives false, which
    /// skips both the goal count and the loop.
    /// </summary>
    public static IEnumerable<(string Path, string Text)> Check(LevelConfig level)
    {
        // A levelType that is undefined or lacks the attribute gives null here and passes. The
        // type pattern also skips a required mode from another enum, so the numbers compared are
        // both battle types.
        if (FindRequiredMode((BATTLE_LEVEL_TYPE)level.levelType) is BATTLE_TYPE mode && (int)mode != level.battleType)
            yield return (nameof(level.battleType), $"the {nameof(level.levelType)} {level.levelType} requires {(int)mode} {mode}");
        // These types of levels take their time limit from BattleGlobalConfig.
        if (level is { showTime: not 0, limitTime: <= 0 } && (BATTLE_LEVEL_TYPE)level.levelType
            is not (BATTLE_LEVEL_TYPE.Qualifying3V3 or BATTLE_LEVEL_TYPE.DragonConference or BATTLE_LEVEL_TYPE.TavrenPvp))
            yield return (nameof(level.limitTime),
                $"a time limit is required here, otherwise the battle is lost as soon as it starts. For a level without a limit, set {nameof(level.showTime)} to 0");
        // Only count goals that affect the grade (types up to and including SelfLeftHp).
        if (level.rankConditions?.Count(goal => goal?.type is > 0 and <= (int)RANK_CONDITION.SelfLeftHp) > MaxGoalsAffectingGrade)
            yield return (nameof(level.rankConditions), $"only {MaxGoalsAffectingGrade} goals count for the grade");
        // Null entries are skipped but still counted by the index, so the path shows the real
        // position: with [null, goal], a fault is reported at rankConditions[1].
        for (int i = 0; i < level.rankConditions?.Length; i++)
            if (level.rankConditions[i] is { } goal && FindGoalError(level, (RANK_CONDITION)goal.type, goal.value) is { } text)
                yield return ($"{nameof(level.rankConditions)}[{i}].{nameof(goal.value)}", text);
    }

    /// <summary>
    /// A setup whose level id is not among the records gets an empty result, so silence does not
    /// prove such a setup right. The collection expression runs the four checks to their end before
    /// the caller sees the first finding.
    /// </summary>
    public IEnumerable<(string Path, string Text)> Check(BattleSetup setup) => _levelsById.TryGetValue(setup.LevelInfo.LevelId, out var level)
        ? [.. CheckClientLocalConditions(setup), .. CheckTeams(setup, level), .. CheckLevelInfo(setup.LevelInfo), .. CheckRooms(setup)] : [];

    /// <summary>
    /// Formats the value to its member name and reads the attribute from the enum field of that
    /// name. A number without a member formats as digits, which match no field, so the result is
    /// null. Returning Enum lets a level type require a battle type and a goal require a level
    /// type; callers tell them apart with a type pattern.
    /// </summary>
    private static Enum? FindRequiredMode(Enum value) => value.GetType().GetField($"{value}")?.GetCustomAttribute<RequiresModeAttribute>()?.Mode;

    /// <summary>Returns an error if a goal is always reached, can never be reached, or has no effect in this level.</summary>
    private static string? FindGoalError(LevelConfig level, RANK_CONDITION goal, int value) => goal switch
    {
        _ when FindRequiredMode(goal) is BATTLE_LEVEL_TYPE type && (int)type != level.levelType =>
            $"the goal {goal} has no effect without the {nameof(level.levelType)} {(int)type}",
        RANK_CONDITION.BeHitNum or RANK_CONDITION.Revive or RANK_CONDITION.Time when value <= 0 => $"the goal {goal} requires a value above 0",
        RANK_CONDITION.Time when level.showTime != 0 && level.limitTime > 0 && value >= level.limitTime =>
            $"every player reaches this goal, because the level ends after {level.limitTime} s",
        RANK_CONDITION.SelfLeftHp when value > 1000 => "no player can reach this goal, because 1000 is full HP",
        _ => null,
    };

    /// <summary>Reports conditions that become true on only one client, because they would cause a desync.</summary>
    private static IEnumerable<(string Path, string Text)> CheckClientLocalConditions(BattleSetup setup)
    {
        // Conditions are compared as names: the fields with the attribute give theirs directly,
        // and those in use are formatted to text below, so Intersect works on two sequences of
        // strings.
        var clientLocalConditions = typeof(LevelScenePhaseConditionType).GetFields().Where(field => field.IsDefined(typeof(ClientLocalAttribute)))
            .Select(field => field.Name);
        // Reads the behaviors from the scenes of the setup's rooms, so the scene files decide
        // which conditions are in use, not the phases listed in the setup.
        var usedConditions = setup.Rooms.SelectMany(room => PhaseList.GetBehaviors(room.Scene)).SelectMany(behavior => behavior.conditions)
            .Select(one => $"{one.conditionType}");
        // A lone player without verification has nobody to disagree with, so that setup passes.
        // One condition is reported even if several match, and verification takes precedence over
        // the seats as the place of the error.
        if ((setup.RequiresVerification || setup.HumanPlayerCount > 1) && usedConditions.Intersect(clientLocalConditions).FirstOrDefault() is { } condition)
            yield return (setup.RequiresVerification ? "verify" : "seats",
                $"a phase waits for {condition}, which only one client detects, so the clients would calculate different battles");
    }

    private static IEnumerable<(string Path, string Text)> CheckTeams(BattleSetup setup, LevelConfig level)
    {
        bool isPvp = level.battleType == (int)BATTLE_TYPE.PVP;
        int teamSize = PVPBattle.GetTeamSize((BATTLE_LEVEL_TYPE)level.levelType);
        for (int i = 0; i < setup.HeroesBySeat.Count; i++)
        {
            // In PVP the expected camp follows from the seat. With a team size of 3, i / 3 gives 0
            // for seats 0 to 2 and 1 for seats 3 to 5; Math.Min keeps surplus seats at 1, so seat
            // 6 with camp 1 passes here and is caught by the count below. With a team size of 1,
            // later seats must differ from seat 0.
            int camp = setup.HeroesBySeat[i].Camp;
            if (!isPvp && camp != 0)
                yield return ($"seats[{i}].camp", "it must be 0, the camp of all heroes in this mode");
            else if (isPvp && (teamSize > 1 ? camp != Math.Min(i / teamSize, 1) : camp is not (0 or 1) || i > 0 && camp == setup.HeroesBySeat[0].Camp))
                yield return ($"seats[{i}].camp",
                    $"the first {(teamSize > 1 ? $"{teamSize} seats" : "seat")} must have the camp 0, and the others the camp 1");
        }
        // Concerns the setup as a whole, so it follows the loop: a team size of 3 requires 6
        // seats. Outside of PVP the number of seats is not examined.
        if (isPvp && setup.HeroesBySeat.Count != teamSize * 2)
            yield return ("seats", $"this mode requires {teamSize * 2} seats, not {setup.HeroesBySeat.Count}");
    }

    private static IEnumerable<(string Path, string Text)> CheckLevelInfo(BattleLevelInfo info)
    {
        // The limit itself is refused: -1000 leaves nothing of the attribute, while -999 passes.
        foreach (var (field, value) in ((string, int)[])[
            ("monsterHpFactor", info.MonsterHpFactor), ("monsterAtkFactor", info.MonsterAtkFactor), ("monsterDefFactor", info.MonsterDefFactor)])
            if (value <= -1000)
                yield return ($"levelInfo.{field}", "it must be greater than -1000, because -1000 reduces the attribute to 0");
        // Zero is tested apart from IsDefined, so it is refused even if the enum names it. The
        // count is looked at once the type is valid, so an entry gets at most one finding.
        for (int i = 0; i < info.BuffList.Count; i++)
            if (info.BuffList[i].AttachType == 0 || !Enum.IsDefined((ServerBuffAttachType)info.BuffList[i].AttachType))
                yield return ($"levelInfo.buffList[{i}].attachType",
                    $"no unit receives the buff, because the type selects none{ContentIndex.FormatEnumValuesHint(typeof(ServerBuffAttachType))}");
            else if (info.BuffList[i].Count <= 0)
                yield return ($"levelInfo.buffList[{i}].count", "no unit receives the buff, because the count is not above 0");
    }

    /// <summary>Checks that the room definitions of a setup match the scene files.</summary>
    private static IEnumerable<(string Path, string Text)> CheckRooms(BattleSetup setup)
    {
        // Flattens the whole setup down to single monsters, because uids must be unique across
        // rooms and not just within one. OfType drops rooms without a SceneInfo.
        var monsters = setup.LevelInfo.RoomInfos.Select(room => room.SceneInfo).OfType<BattleSceneInfo>().SelectMany(GetPhaseLists)
            .SelectMany(one => one.Phases)
            .SelectMany(phase => phase.EntityList).SelectMany(entity => entity.MonsterGroupList).SelectMany(group => group.MonsterList);
        // Monsters without BaseInfo count as uid 0, so two of them are reported as duplicates of
        // 0. The path names the whole list, since the monsters may be in different rooms.
        foreach (var duplicates in monsters.GroupBy(monster => monster.BaseInfo?.Uid ?? 0).Where(duplicates => duplicates.Count() > 1))
            yield return ("levelInfo.roomInfos", $"{duplicates.Count()} monsters have the uid {duplicates.Key}, but uids must be unique");
        for (int i = 0; i < setup.LevelInfo.RoomInfos.Count; i++)
        {
            var info = setup.LevelInfo.RoomInfos[i];
            string path = $"levelInfo.roomInfos[{i}]";
            // An unknown RoomId leaves room null. The branches build on each other: phases are
            // compared once the room exists and SceneConfig equals its SceneJson, because
            // otherwise their ids would be looked up in the wrong scene.
            var (room, scene) = setup.Rooms.Find(one => one.Room.GlobalId == info.RoomId);
            if (room == null)
                yield return ($"{path}.roomId",
                    $"there is no room {info.RoomId}: the rooms are {string.Join(", ", setup.Rooms.Select(one => one.Room.GlobalId))}");
            else if (info.SceneInfo is not { } sceneInfo || sceneInfo.SceneConfig != room.SceneJson)
                yield return ($"{path}.sceneInfo.sceneConfig", $"it must be {room.SceneJson}, the scene of room {info.RoomId}");
            else
                foreach (var (list, phases) in GetPhaseLists(sceneInfo))
                    for (int j = 0; j < phases.Count; j++)
                        foreach (var (field, text) in CheckPhase(scene, phases[j]))
                            yield return ($"{path}.sceneInfo.{list}[{j}].{field}", text);
        }
    }

    /// <summary>
    /// Pairs each list with its name in the path, so CheckRooms can treat them alike and still
    /// report bossList[0], for example.
    /// </summary>
    private static (string Field, IList<BattlePhaseInfo> Phases)[] GetPhaseLists(BattleSceneInfo scene) =>
        [("normalList", scene.NormalList), ("bossList", scene.BossList), ("npcList", scene.NpcList)];

    private static IEnumerable<(string Field, string Text)> CheckPhase(LevelSceneDatabase scene, BattlePhaseInfo phase)
    {
        // The id may match a phase from any list of the scene, so a phase is not faulted for
        // standing in a different list than in the scene file. An unknown phase does not end the
        // method: its entities are still looked up.
        if (!PhaseList.GetPhaseLists(scene).Exists(list => list.Phases.Exists(one => one.GlobalId == phase.Id)))
            yield return ("id", $"the scene has no phase {phase.Id}");
        for (int i = 0; i < phase.EntityList.Count; i++)
        {
            var info = phase.EntityList[i];
            // Group counts are compared for monster spawns alone: a spawn with 3 Waves needs 3
            // entries in MonsterGroupList, even if the setup leaves the list empty.
            var entity = scene.Entitys.Find(one => one.Globalid == info.Id);
            if (entity == null)
                yield return ($"entityList[{i}].id",
                    $"there is no entity {info.Id} in the scene: the entities are {string.Join(", ", scene.Entitys.Select(one => one.Globalid))}");
            else if (entity is LevelSceneMonsterDatabase spawn && spawn.Waves.Count != info.MonsterGroupList.Count)
                yield return ($"entityList[{i}].monsterGroupList",
                    $"{spawn.Waves.Count} groups are required, one for each wave of the scene, not {info.MonsterGroupList.Count}");
        }
    }
}
