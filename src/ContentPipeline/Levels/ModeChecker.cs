/*
 * Cross-checks level records, scenes and battle set-ups against each other, and yields for each
 * finding the path of a field and a text. The constructor turns the loose records into lookups by
 * id, which the public Check overloads share, one overload for each kind of record. A set-up goes
 * through tests of its rooms, seats, factors, described rooms and rewards, while a level or a
 * scene is judged by the set-ups that use it. ComersOf works out which monsters can appear, and
 * required monsters and drops are both compared with its result. The lookups do not change after
 * construction, so the overloads can be called in any order.
 */
using System.Reflection;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.ContentPipeline;

/// <summary>Looks whether levels and set-ups have what their mode needs: sides, places, a way to win, goals, rewards.</summary>
internal sealed class ModeChecker(ContentIndex content, ScriptChecker scripts, IReadOnlyDictionary<string, LevelSceneDatabase> scenes, IReadOnlyCollection<object> records)
{
    /// <summary>Reached ones raise the grade by one each, and it has no more steps.</summary>
    private const int MostGoals = 3;

    /// <summary>
    /// Set-ups with faults are left out, so a level whose set-ups all have faults counts as one
    /// that nobody plays.
    /// </summary>
    private readonly BattleSetup[] _setups = [.. records.OfType<BattleSetup>().Where(setup => setup.Faults.Count == 0)];
    /// <summary>
    /// The first record of an id wins. Without DistinctBy a repeated id would make ToDictionary
    /// throw while the checker is built; the two lookups below guard against it in the same way.
    /// </summary>
    private readonly Dictionary<int, LevelConfig> _levels = records.OfType<LevelConfig>().DistinctBy(level => level.id).ToDictionary(level => level.id);
    /// <summary>
    /// A group without a monster list becomes an empty array, so ComersOf can flatten the groups
    /// without a null test.
    /// </summary>
    private readonly Dictionary<int, int[]> _groups = records.OfType<MonsterGroupConfig>().DistinctBy(group => group.id).ToDictionary(group => group.id, group => group.monsters ?? []);
    private readonly Dictionary<int, int> _functions = records.OfType<NPCConfig>().DistinctBy(npc => npc.id).ToDictionary(npc => npc.id, npc => npc.functionType);
    /// <summary>
    /// A required monster with one of these ids is not reported as missing, since a summon can
    /// bring it without any room holding it.
    /// </summary>
    private readonly HashSet<int> _summoned = [.. records.OfType<SummonConfig>().Select(summon => summon.relatedId)];
    /// <summary>
    /// CheckRewards wants one reward for each of these ids in a set-up of an INSTANCE_76 level.
    /// </summary>
    private readonly int[] _grades = [.. records.OfType<GreedWindingConfig>().Select(grade => grade.id)];
    /// <summary>
    /// This is the id of the last record in the order of the collection, not the highest id, and 0
    /// when there is no such record.
    /// </summary>
    private readonly int _lastDepth = records.OfType<GreedCountConfigConfig>().LastOrDefault()?.id ?? 0;

    /// <summary>
    /// The tests are independent, so one level can have several findings. Those that need a set-up
    /// stay silent when none plays the level.
    /// </summary>
    public IEnumerable<(string Path, string Text)> Check(LevelConfig level)
    {
        // A missing list gives null, and null > 3 is false. Types outside 1 to SelfLeftHp do not
        // count: three goals in that range and one of type 0 pass, but four in the range are
        // reported.
        if (level.rankConditions?.Count(goal => goal?.type is > 0 and <= (int)RANK_CONDITION.SelfLeftHp) > MostGoals) // the others are only reported
            yield return (nameof(level.rankConditions), $"there are grades for {MostGoals} goals only");
        // The needed mode comes from the BelongsTo attribute of the level type. A type without the
        // attribute, or a number that the enum does not define, gives null and is not tested.
        if (NeedOf((BATTLE_LEVEL_TYPE)level.levelType) is BATTLE_TYPE mode && (int)mode != level.battleType)
            yield return (nameof(level.battleType), $"the {nameof(level.levelType)} {level.levelType} needs {(int)mode} {mode}");
        // A limit of 0 turns off the comparison in WhyIdle. With a limit of 120, a Time goal of
        // 120 is reported as reached by everybody, while 119 goes on to the test of the seconds.
        int limit = level.showTime == 0 ? 0 : level.limitTime;
        for (int i = 0; i < level.rankConditions?.Length; i++)
            if (level.rankConditions[i] is { } goal && WhyIdle((RANK_CONDITION)goal.type, goal.value, limit, level.levelType) is { } reason)
                yield return ($"{nameof(level.rankConditions)}[{i}].{nameof(goal.value)}", reason);
        var played = _setups.Where(setup => setup.LevelInfo.LevelId == level.id).ToList();
        // The name is looked up under a key made from the id, such as Level_12 for level 12, and
        // only when some set-up of a level that is not PVP has more than one room.
        if (level.battleType != (int)BATTLE_TYPE.PVP && played.Exists(setup => setup.Rooms.Count > 1) && content.Miss($"Level_{level.id}", ContentIndex.Text) is { } nameless)
            yield return (nameof(level.id), nameless);
        // A required monster is reported once every other way to come is ruled out: a summon, a
        // battle script that names its id, or any set-up of the level. The set-ups are pooled, so
        // one that brings the monster is enough. EntitiesOf is passed here, whereas CheckRewards
        // counts the entityIds alone.
        for (int i = 0; i < level.requiredMonsters?.Length; i++)
            if (level.requiredMonsters[i] is var id && played.Count > 0 && !_summoned.Contains(id) && !scripts.Uses($"{id}", ScriptChecker.BattleScripts)
                && played.SelectMany(setup => ComersOf(setup, PhaseList.EntitiesOf)).ToHashSet() is var comers && !comers.Contains(id))
                yield return ($"{nameof(level.requiredMonsters)}[{i}]", $"no monster {id} comes in this level{NearestOf(id, comers)}");
    }

    /// <summary>An endless level counts its depths, which its scene has as phases.</summary>
    public IEnumerable<(string Path, string Text)> Check(GreedCountConfigConfig depth)
    {
        // Only the record of the last depth is compared, so a mismatch shows up once and not at
        // each depth. With a last depth of 30 and scenes of 30 and 28 phases, the first count that
        // differs is 28. A result of 0 gives no finding; it is also what FirstOrDefault returns
        // when no count differs.
        if (depth.id == _lastDepth && EndlessRooms().Select(DepthsOf).FirstOrDefault(count => count != _lastDepth) is > 0 and var depths)
            yield return (nameof(depth.id), $"the last depth is {_lastDepth} here, but {depths} in the phases of the level");
    }

    /// <summary>Whether a level ends in its last room, and the room of an endless one has what its mode looks for.</summary>
    public IEnumerable<(string Path, string Text)> Check(LevelSceneDatabase scene)
    {
        // One set-up without an end is enough. LacksEnd is true for just the scene of the last
        // boss room, or of the last room if there is no boss room, so the other scenes of the
        // set-up do not repeat the finding.
        if (_setups.Any(setup => LacksEnd(setup, scene)))
            yield return (PhaseList.EndOf(scene), $"nobody can win the level: none of its rooms has the action {LevelSceneActionType.BulletTime}, which ends it");
        // What follows applies to the start rooms of INSTANCE_76 levels; other scenes may number
        // their phases freely and need no special NPC.
        if (!EndlessRooms().Contains(scene))
            yield break;
        // The count starts again in each group, because the expected id depends on the index
        // within the group: the phase at index 2 must have the id FirstCorridorPhase + 2.
        for (int i = 0; i < scene.PhaseGroups.Count; i++)
            for (int j = 0; j < scene.PhaseGroups[i].Phases.Count; j++)
                if (scene.PhaseGroups[i].Phases[j].GlobalId != LevelScenePhaseData.FirstCorridorPhase + j)
                    yield return ($"{nameof(scene.PhaseGroups)}[{i}].Phases[{j}].GlobalId", $"phases of an endless level count from {LevelScenePhaseData.FirstCorridorPhase}: {LevelScenePhaseData.FirstCorridorPhase + j} belongs here");
        // An entity counts when it is an NPC whose Resid leads to a record with this function. An
        // unknown Resid gives 0 and so matches neither of the two.
        foreach (var function in (NPCFuncType[])[NPCFuncType.GreedCorridorGrimReaper, NPCFuncType.CloisterOfGreedChest])
            if (!scene.Entitys.Exists(entity => entity is LevelSceneNPCDatabase && _functions.GetValueOrDefault(entity.Resid) == (int)function))
                yield return (nameof(scene.Entitys), $"an endless level needs an NPC with the {nameof(NPCConfig.functionType)} {(int)function}");
    }

    /// <summary>
    /// A set-up with faults, or one whose level has no record, gives no findings here, since the
    /// tests below rely on its rooms and on the level.
    /// </summary>
    public IEnumerable<(string Path, string Text)> Check(BattleSetup setup)
    {
        if (setup.Faults.Count > 0 || !_levels.TryGetValue(setup.LevelInfo.LevelId, out var level))
            return [];
        // The collection expression runs the five tests to their end at once, so the caller gets a
        // finished list and not a lazy sequence.
        return [.. CheckRooms(setup, level), .. CheckSides(setup, level), .. CheckFactors(setup.LevelInfo), .. CheckDescribed(setup), .. CheckRewards(setup, level)];
    }

    /// <summary>
    /// Reads the attribute from the enum member by its name. A value that the enum does not define
    /// turns into digits, for which GetField finds nothing, so the result is null. Callers test the
    /// type of the result, because a kind can belong to a battle type or to a level type.
    /// </summary>
    private static Enum? NeedOf(Enum kind) => kind.GetType().GetField($"{kind}")?.GetCustomAttribute<BelongsToAttribute>()?.Kind;

    /// <summary>Why a goal is always or never reached, or null.</summary>
    private static string? WhyIdle(RANK_CONDITION goal, int value, int limit, int levelType) => goal switch
    {
        _ when NeedOf(goal) is BATTLE_LEVEL_TYPE need && (int)need != levelType => $"nobody reaches it: the goal {goal} counts only with the {nameof(LevelConfig.levelType)} {(int)need}",
        RANK_CONDITION.BeHitNum or RANK_CONDITION.Revive or RANK_CONDITION.Time when value <= 0 => "nobody reaches it: fewer than this are wanted",
        RANK_CONDITION.Time when limit > 0 && value >= limit => $"everybody reaches it: the level ends after {limit} s",
        RANK_CONDITION.Time => new SecondsAttribute().Fault(value),
        RANK_CONDITION.SelfLeftHp when value > 1000 => "nobody reaches it: 1000 is full health",
        RANK_CONDITION.SelfLeftHp => new ThousandthsAttribute().Fault(value),
        _ => null,
    };

    /// <summary>Whether a level should end in a scene, that of its boss or of its last room, and nothing ends it anywhere.</summary>
    private bool LacksEnd(BattleSetup setup, LevelSceneDatabase scene) =>
        _levels.GetValueOrDefault(setup.LevelInfo.LevelId)?.battleType == (int)BATTLE_TYPE.PVE
        && (setup.Rooms.FindLast(one => one.Room.RoomType == LevelRoomType.BossRoom).Room ?? setup.Rooms.LastOrDefault().Room) is { } last
        && scenes.GetValueOrDefault(last.SceneJson ?? "") == scene
        && !setup.Rooms.Exists(room => PhaseList.ActionsOf(room.Scene).Any(action => action.actionType == LevelSceneActionType.BulletTime))
        && !scripts.Uses(nameof(BattleManager.ReqWinBattle)) && !scripts.Uses(nameof(BattleManager.ReqFinishBattle));

    /// <summary>
    /// Tests the room config, then events that not all players get, then the number of birth
    /// places.
    /// </summary>
    private IEnumerable<(string Path, string Text)> CheckRooms(BattleSetup setup, LevelConfig level)
    {
        // A level that lists no rooms accepts any room config.
        if (level.rooms is { Length: > 0 } rooms && !Array.Exists(rooms, room => room?.roomConfig == setup.LevelInfo.RoomConfig))
            yield return ("levelInfo.roomConfig", $"the level {level.id} has {string.Join(", ", rooms.Select(room => room?.roomConfig))}");
        // With one human and no verification nobody else has to follow the battle, so such an
        // event does no harm. The finding goes to verify if that is set, even when there are
        // several humans too, and names the first awaited event alone.
        if ((setup.Verify || setup.Humans > 1) && setup.Rooms.SelectMany(room => PhaseList.BehaviorsOf(room.Scene)).Select(AwaitedOfOneClient).FirstOrDefault(one => one != null) is { } awaited)
            yield return (setup.Verify ? "verify" : "seats", $"a phase waits for {awaited}, which comes on one client alone: other players and verifiers part from it");
        // WaysInto gets the rooms and a way to look up their scenes, so it can search the whole
        // set-up for ways into one room.
        var scenesOf = setup.Rooms.ToDictionary(one => one.Room, one => one.Scene);
        // Distinct keeps several ways that use the same birth field from repeating the finding.
        // First throws if BirthsOf does not know a field that WaysInto names, so the two must
        // agree on the names. An empty list is passed over here; 2 births for 4 seats are
        // reported.
        foreach (var (room, scene) in setup.Rooms)
            foreach (string field in RoomChecker.WaysInto(room, scenesOf.Keys, scenesOf.GetValueOrDefault).Select(way => way.Births).Distinct())
                if (RoomChecker.BirthsOf(scene).First(one => one.Field == field).Births is { Count: > 0 } births && births.Count < setup.Seats.Count)
                    yield return ("seats", $"{room.SceneJson} has {field} for {births.Count} of the {setup.Seats.Count} seats");
    }

    /// <summary>
    /// Gives the name of the first thing awaited that a single client raises, or null. Custom
    /// events are looked up by name and come first; built-in kinds are recognised by the
    /// OfOneClient attribute on their enum member.
    /// </summary>
    private string? AwaitedOfOneClient(LevelSceneBehaviorDatabase behavior) =>
        behavior.enterCondition.Find(one => content.NamesOf(ContentIndex.EventOfOneClient).Contains(one.customEvent))?.customEvent
        ?? PhaseChecker.AwaitedBy(behavior).FirstOrDefault(kind => kind.GetType().GetField($"{kind}")?.IsDefined(typeof(OfOneClientAttribute)) == true)?.ToString();

    /// <summary>
    /// Outside PVP each seat must be in the hero camp. In PVP the seats must fill two sides of the
    /// size that the level type sets.
    /// </summary>
    private static IEnumerable<(string Path, string Text)> CheckSides(BattleSetup setup, LevelConfig level)
    {
        bool isVersus = level.battleType == (int)BATTLE_TYPE.PVP;
        int size = PVPBattle.SizeOfSide((BATTLE_LEVEL_TYPE)level.levelType);
        // Indexed by camp. The branches below let just the two valid camps reach the increment, so
        // their order keeps the index in range.
        var counts = new int[2];
        for (int i = 0; i < setup.Seats.Count; i++)
        {
            // The first branch that fits decides, so a seat has one finding at most. With a size
            // of 3, i / size wants camp 0 for seats 0 to 2 and camp 1 for seats 3 to 5. From seat
            // 6 on the count applies: a fourth hero makes it 4 == 3 + 1 and is reported, and a
            // fifth is not, so each camp is called full once.
            int camp = setup.Seats[i].Camp;
            if (!isVersus && camp != (int)UNIT_CAMP.Hero)
                yield return ($"seats[{i}].camp", "this hero would fight against the others: 0 is their camp");
            else if (isVersus && camp is not ((int)UNIT_CAMP.Hero or (int)UNIT_CAMP.Enemy))
                yield return ($"seats[{i}].camp", "the sides are the camps 0 and 1");
            else if (isVersus && size > 1 && camp != i / size && i < size * 2) // the battle goes by the order
                yield return ($"seats[{i}].camp", $"the first {size} seats are camp 0, the others camp 1");
            else if (isVersus && ++counts[camp] == size + 1)
                yield return ($"seats[{i}].camp", $"here each side has {size}, and camp {camp} is full");
        }
        // Runs when there are too few seats for two full sides. With a size of 3 and five seats,
        // three in camp 0 and two in camp 1, the finding is that camp 1 has 2 of 3.
        for (int camp = 0; isVersus && setup.Seats.Count < size * 2 && camp < counts.Length; camp++) // else one of the others is full
            if (counts[camp] < size)
                yield return ("seats", $"camp {camp} has {counts[camp]} of {size}");
    }

    /// <summary>
    /// Tests the numbers that a set-up adds to its level: the three monster factors and the buffs.
    /// </summary>
    private static IEnumerable<(string Path, string Text)> CheckFactors(BattleLevelInfo info)
    {
        // The factors are changes in thousandths: -500 leaves half and -1000 leaves nothing. That
        // bound is tested first, and other values go to the general test of thousandths.
        foreach (var (field, value) in ((string, int)[])[("monsterHpFactor", info.MonsterHpFactor), ("monsterAtkFactor", info.MonsterAtkFactor), ("monsterDefFactor", info.MonsterDefFactor)])
            if ((value <= -1000 ? "nothing is left: -500 is half" : new ThousandthsAttribute().Fault(value)) is { } fault)
                yield return ($"levelInfo.{field}", fault);
        // The type 0 is refused even if the enum defines it. The count is looked at when the type
        // is valid, so a buff has one finding at most.
        for (int i = 0; i < info.BuffList.Count; i++)
            if (info.BuffList[i].AttachType == 0 || !Enum.IsDefined((ServerBuffAttachType)info.BuffList[i].AttachType))
                yield return ($"levelInfo.buffList[{i}].attachType", $"nobody gets the buff{Hints.ValuesOf(typeof(ServerBuffAttachType))}");
            else if (info.BuffList[i].Count <= 0)
                yield return ($"levelInfo.buffList[{i}].count", "without a count nobody gets the buff");
    }

    /// <summary>Rooms that the set-up describes itself, against their scenes.</summary>
    private static IEnumerable<(string Path, string Text)> CheckDescribed(BattleSetup setup)
    {
        // Shared by all rooms of the set-up, so a uid that comes back in another room is found
        // too.
        var uids = new HashSet<ulong>();
        for (int i = 0; i < setup.LevelInfo.RoomInfos.Count; i++)
        {
            var info = setup.LevelInfo.RoomInfos[i];
            string path = $"levelInfo.roomInfos[{i}]";
            // Find gives a default tuple when no room has this id, and its null room is what the
            // next test looks for.
            var (room, scene) = setup.Rooms.Find(one => one.Room.GlobalId == info.RoomId);
            if (room == null)
                yield return ($"{path}.roomId", $"there is no room {info.RoomId}: there are {string.Join(", ", setup.Rooms.Select(one => one.Room.GlobalId))}");
            else if (info.SceneInfo is not { } shown || shown.SceneConfig != room.SceneJson)
                yield return ($"{path}.sceneInfo.sceneConfig", $"the scene of room {info.RoomId} is {room.SceneJson}");
            else
                foreach (var (list, phases) in (IEnumerable<(string, IList<BattlePhaseInfo>)>)[("normalList", shown.NormalList), ("bossList", shown.BossList), ("npcList", shown.NpcList)])
                    for (int j = 0; j < phases.Count; j++)
                    {
                        // The phase may be in any list of the scene; whether it fits the normal,
                        // boss or NPC list is not tested.
                        if (!PhaseList.Of(scene).Exists(known => known.Phases.Exists(phase => phase.GlobalId == phases[j].Id)))
                            yield return ($"{path}.sceneInfo.{list}[{j}].id", $"{room.SceneJson} has no phase {phases[j].Id}");
                        // WhyLost also records uids, so it must be called once for each entity; a
                        // second call would report the entity's own monsters as duplicates.
                        for (int k = 0; k < phases[j].EntityList.Count; k++)
                            if (WhyLost(scene, phases[j].EntityList[k], uids) is { Text: { } text } fault)
                                yield return ($"{path}.sceneInfo.{list}[{j}].entityList[{k}].{fault.Field}", text);
                    }
        }
    }

    /// <summary>
    /// Returns the first fault of an entity, with the path below it, or a null text if there is
    /// none. Monsters after that fault are not entered in uids.
    /// </summary>
    private static (string Field, string? Text) WhyLost(LevelSceneDatabase scene, BattleEntityInfo info, HashSet<ulong> uids)
    {
        if (scene.Entitys.Find(entity => entity.Globalid == info.Id) is not { } entity)
            return ("id", $"there is no entity {info.Id} in the scene: there are {string.Join(", ", scene.Entitys.Select(entity => entity.Globalid))}");
        // Groups and waves are matched by number: 2 groups for 3 waves are a fault. Entities that
        // are not monster spawns skip this test.
        if (entity is LevelSceneMonsterDatabase spawn && spawn.Waves.Count != info.MonsterGroupList.Count)
            return ("monsterGroupList", $"nobody comes: {info.MonsterGroupList.Count} groups for the {spawn.Waves.Count} waves of the scene");
        // Add returns false for a uid that is already known. A monster without BaseInfo counts as
        // uid 0, so the second such monster in the set-up is reported.
        for (int i = 0; i < info.MonsterGroupList.Count; i++)
            for (int j = 0; j < info.MonsterGroupList[i].MonsterList.Count; j++)
                if (!uids.Add(info.MonsterGroupList[i].MonsterList[j].BaseInfo?.Uid ?? 0))
                    return ($"monsterGroupList[{i}].monsterList[{j}].baseInfo.uid", "another monster has this uid");
        return ("", null);
    }

    private IEnumerable<(string Path, string Text)> CheckRewards(BattleSetup setup, LevelConfig level)
    {
        var comers = ComersOf(setup, phase => phase.entityIds); // what an action brings has no drops
        // The keys of the drops are the ids of monsters or destructibles, so a key that ComersOf
        // does not give can never be dropped.
        foreach (int id in setup.Drops.Keys)
            if (!comers.Contains(id))
                yield return ($"drops.{id}", $"nobody drops it: no {id} comes in this level{NearestOf(id, comers)}");
        if (level.levelType == (int)BATTLE_LEVEL_TYPE.INSTANCE_76)
            foreach (int grade in _grades)
                if (!setup.GreedRewards.Exists(reward => reward.Id == grade))
                    yield return ("greedRewards", $"the chest is empty at the grade {grade} of {nameof(GreedWindingsConfig)}");
    }

    /// <summary>
    /// ComersOf adds 0 for each described entity without DestructInfo. The filter keeps that 0 out
    /// of the suggestions.
    /// </summary>
    private static string NearestOf(int id, HashSet<int> comers) => Hints.Nearest($"{id}", comers.Where(comer => comer > 0).Select(comer => $"{comer}"));

    /// <summary>The monsters and destructibles that the rooms of a set-up hold.</summary>
    private HashSet<int> ComersOf(BattleSetup setup, Func<LevelScenePhaseDatabase, IEnumerable<int>> entitiesOf)
    {
        // The three lists are joined because a monster counts in whichever it stands. A room
        // without scene info adds nothing.
        var described = setup.LevelInfo.RoomInfos.SelectMany(room => (BattlePhaseInfo[])[.. room.SceneInfo?.NormalList ?? [], .. room.SceneInfo?.BossList ?? [], .. room.SceneInfo?.NpcList ?? []])
            .SelectMany(phase => phase.EntityList);
        HashSet<int> comers = [.. described.SelectMany(entity => entity.MonsterGroupList).SelectMany(group => group.MonsterList).Select(monster => monster.ConfigId), .. described.Select(entity => entity.DestructInfo?.ConfigId ?? 0)];
        // A room that the set-up describes takes its monsters from the description alone; the
        // scene is asked for the remaining rooms. Reading both would count monsters that the
        // description has replaced.
        foreach (var scene in setup.Rooms.Where(room => !setup.LevelInfo.RoomInfos.Any(info => info.RoomId == room.Room.GlobalId)).Select(room => room.Scene))
        {
            // The caller's function decides which entities of a phase count, and an entity that no
            // phase holds is ignored.
            HashSet<int> placed = [.. PhaseList.Of(scene).SelectMany(list => list.Phases).SelectMany(entitiesOf)];
            // A spawn leads through its waves and groups to monster ids, and a group without a
            // record adds none. A destructible is known by its own Resid. Other entities, such as
            // NPCs, are not counted.
            foreach (var entity in scene.Entitys.Where(entity => placed.Contains(entity.Globalid)))
                if (entity is LevelSceneMonsterDatabase spawn)
                    comers.UnionWith(spawn.Waves.SelectMany(wave => wave.Groups).SelectMany(group => _groups.GetValueOrDefault(group.ID) ?? []));
                else if (entity is LevelSceneDestructibleDatabase)
                    comers.Add(entity.Resid);
        }
        return comers;
    }

    /// <summary>The first rooms of endless levels.</summary>
    private IEnumerable<LevelSceneDatabase> EndlessRooms() =>
        from setup in _setups
        where _levels.GetValueOrDefault(setup.LevelInfo.LevelId)?.levelType == (int)BATTLE_LEVEL_TYPE.INSTANCE_76
        select scenes.GetValueOrDefault(setup.Rooms.Find(one => one.Room.GlobalId == setup.LevelInfo.StartRoomId).Room.SceneJson ?? "") into scene
        where scene != null
        select scene;

    /// <summary>
    /// The longest group sets the number: groups of 10 and 30 phases give 30. Max would throw
    /// without any group, hence the 0.
    /// </summary>
    private static int DepthsOf(LevelSceneDatabase scene) => scene.PhaseGroups.Count == 0 ? 0 : scene.PhaseGroups.Max(group => group.Phases.Count);
}
