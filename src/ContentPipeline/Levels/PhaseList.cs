using Frameward.Game.LevelFiles;

namespace Frameward.ContentPipeline;

/// <summary>A list of phases that a scene can switch between, such as its boss phases.</summary>
/// <param name="Path">The path of the list in the scene file.</param>
internal sealed record PhaseList(LevelSceneDatabase Scene, string Path, List<LevelScenePhaseDatabase> Phases)
{
    /// <summary>Maps the id of each phase to the phases that can lead to it.</summary>
    private readonly ILookup<int, LevelScenePhaseDatabase> _predecessorsByPhaseId = Phases
        .SelectMany(phase => GetIntParameters(phase, LevelSceneActionType.GotoDestPhase).Select(next => (next, phase)))
        .ToLookup(pair => pair.next, pair => pair.phase);

    public static List<PhaseList> GetPhaseLists(LevelSceneDatabase scene) =>
    [
        new(scene, nameof(scene.BossPhases), scene.BossPhases),
        new(scene, nameof(scene.ShopPhases), scene.ShopPhases),
        .. scene.PhaseGroups.Select((group, i) => new PhaseList(scene, $"{nameof(scene.PhaseGroups)}[{i}].{nameof(group.Phases)}", group.Phases)),
    ];

    public static IEnumerable<LevelSceneBehaviorDatabase> GetBehaviors(LevelSceneDatabase scene) =>
        GetPhaseLists(scene).SelectMany(list => list.Phases).SelectMany(phase => phase.behaviors);

    /// <summary>Returns the string parameters of all actions of the given type in a scene.</summary>
    public static IEnumerable<string> GetStringParameters(LevelSceneDatabase scene, LevelSceneActionType type) =>
        GetBehaviors(scene).SelectMany(behavior => behavior.actionList).Where(action => action.actionType == type)
            .SelectMany(action => action.stringParams ?? []);

    /// <summary>Returns the integer parameters of all actions of the given type in a phase.</summary>
    public static IEnumerable<int> GetIntParameters(LevelScenePhaseDatabase phase, LevelSceneActionType type) =>
        phase.behaviors.SelectMany(behavior => behavior.actionList).Where(action => action.actionType == type).SelectMany(action => action.intParams ?? []);

    /// <summary>Returns the ids of all entities that a phase spawns.</summary>
    public static IEnumerable<int> GetSpawnedEntityIds(LevelScenePhaseDatabase phase) =>
        phase.entityIds.Concat(GetIntParameters(phase, LevelSceneActionType.AddEntity));

    /// <summary>Returns whether the first phase leads to the given phase, directly or through other phases.</summary>
    public bool IsReachable(LevelScenePhaseDatabase phase) => GetPhaseAndPredecessors(phase).Contains(Phases[0]);

    /// <summary>Returns the given phase and all phases that can run before it.</summary>
    public List<LevelScenePhaseDatabase> GetPhaseAndPredecessors(LevelScenePhaseDatabase phase)
    {
        List<LevelScenePhaseDatabase> found = [phase];
        HashSet<LevelScenePhaseDatabase> visited = [phase];
        for (int i = 0; i < found.Count; i++)
            found.AddRange(_predecessorsByPhaseId[found[i].GlobalId].Where(visited.Add));
        return found;
    }
}
