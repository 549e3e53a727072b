using Frameward.Game.LevelFiles;

namespace Frameward.ContentPipeline;

/// <summary>The phases of a scene that can follow each other: those of a boss, of a shop or of one group.</summary>
/// <param name="Path">Where they stand in the scene's file.</param>
internal sealed record PhaseList(LevelSceneDatabase Scene, string Path, List<LevelScenePhaseDatabase> Phases)
{
    private Dictionary<int, List<LevelScenePhaseDatabase>>? _ways;

    public static List<PhaseList> Of(LevelSceneDatabase scene) =>
    [
        new(scene, nameof(scene.BossPhases), scene.BossPhases),
        new(scene, nameof(scene.ShopPhases), scene.ShopPhases),
        .. scene.PhaseGroups.Select((group, i) => new PhaseList(scene, $"{nameof(scene.PhaseGroups)}[{i}].{nameof(group.Phases)}", group.Phases)),
    ];

    /// <summary>Where the phase stands after which a scene is over: the boss's, if it has one.</summary>
    public static string EndOf(LevelSceneDatabase scene) =>
        Of(scene).Find(list => list.Phases.Count > 0) is { } list ? $"{list.Path}[{list.Phases.Count - 1}].{nameof(LevelScenePhaseDatabase.behaviors)}" : nameof(scene.PhaseGroups);

    public static IEnumerable<LevelSceneBehaviorDatabase> BehaviorsOf(LevelSceneDatabase scene) =>
        Of(scene).SelectMany(list => list.Phases).SelectMany(phase => phase.behaviors);

    public static IEnumerable<LevelScenePhaseAction> ActionsOf(LevelSceneDatabase scene) => BehaviorsOf(scene).SelectMany(behavior => behavior.actionList);

    /// <summary>The numbers of all actions of a kind.</summary>
    public static IEnumerable<int> Parameters(LevelScenePhaseDatabase phase, LevelSceneActionType kind) =>
        phase.behaviors.SelectMany(behavior => behavior.actionList).Where(action => action.actionType == kind).SelectMany(action => action.intParams ?? []);

    /// <summary>The entities that a phase brings.</summary>
    public static IEnumerable<int> EntitiesOf(LevelScenePhaseDatabase phase) => phase.entityIds.Concat(Parameters(phase, LevelSceneActionType.AddEntity));

    /// <summary>A phase and all that can have run before it.</summary>
    public List<LevelScenePhaseDatabase> UpTo(LevelScenePhaseDatabase phase)
    {
        List<LevelScenePhaseDatabase> found = [phase];
        HashSet<LevelScenePhaseDatabase> known = [phase];
        for (int i = 0; i < found.Count; i++)
            found.AddRange(LeadingTo(found[i].GlobalId).Where(known.Add));
        return found;
    }

    /// <summary>The phases that a phase can follow. An endless level has hundreds, so they are looked up once.</summary>
    public List<LevelScenePhaseDatabase> LeadingTo(int phase)
    {
        if (_ways == null)
        {
            _ways = [];
            foreach (var from in Phases)
                foreach (int to in Parameters(from, LevelSceneActionType.GotoDestPhase))
                    if (_ways.TryGetValue(to, out var others))
                        others.Add(from);
                    else
                        _ways.Add(to, [from]);
        }
        return _ways.GetValueOrDefault(phase) ?? [];
    }
}
