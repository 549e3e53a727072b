using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.View;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

// Manages the phases of the room, each with its own monsters and scripted behaviours. Only one phase is active at a time.
public partial class LevelSceneData
{
    private int _startPhaseId;
    private int _currentPhaseId;

    public OrderedMap<int, LevelScenePhaseData> normalPhases { get; } = new();
    public OrderedMap<int, LevelScenePhaseData> bossPhases { get; } = new();
    public OrderedMap<int, LevelScenePhaseData> npcPhases { get; } = new();

    /// <summary>The current phase. Null until the party enters the room for the first time.</summary>
    public LevelScenePhaseData? currentPhase { get; private set; }

    /// <summary>The id of the room's current phase. Always 0 in boss rooms and NPC rooms.</summary>
    public int normalPhaseIndex => Phases == normalPhases ? _currentPhaseId : 0;

    /// <summary>The id of the current phase if the room uses boss phases, otherwise 0.</summary>
    public int bossPhaseIndex => Phases == bossPhases ? _currentPhaseId : 0;

    /// <summary>The id of the current phase if the room uses NPC phases, otherwise 0.</summary>
    public int npcPhaseIndex => Phases == npcPhases ? _currentPhaseId : 0;

    /// <summary>Whether the party has completed the room.</summary>
    public bool isVia { get; private set; }

    /// <summary>Whether a countdown starts together with the first phase of the room.</summary>
    internal bool StartsWithCountdown => Phases.TryGetValue(_startPhaseId, out var phase) && phase.StartsWithCountdown;

    /// <summary>Whether the server selected at least one monster spawn point for the room.</summary>
    public bool IsExistMonster { get; set; }

    private OrderedMap<int, LevelScenePhaseData> Phases => sceneType switch
    {
        LevelSceneType.Boss or LevelSceneType.HideBoss => bossPhases,
        LevelSceneType.Npc => npcPhases,
        _ => normalPhases,
    };

    /// <summary>Whether the room is allowed to have no phases. True in the editor, in test battles, and for rooms that were created without a level.</summary>
    private bool ArePhasesOptional => GameUtil.BATTLE_EDITOR || Own.Own == null || BattleManager.Instance.m_BattleEntrance is TestBattleEntrance;

    /// <summary>Starts the room's current phase, or continues it if the party returns to the room.</summary>
    public void Enter()
    {
        isVia |= sceneType == LevelSceneType.Npc;
        if (Phases.TryGetValue(_currentPhaseId, out var phase))
            currentPhase = phase;
        if (currentPhase != null)
            currentPhase.Enter();
        else if (!ArePhasesOptional && ClientPlayer.BattleType != BATTLE_TYPE.PVP)
            GameLog.LogError("scene data enter : current phase is null");
    }

    public void Update(int delta) => currentPhase?.Update(delta);

    /// <summary>Starts the phase with the given id. Not supported in rooms with a hidden boss.</summary>
    public void GotoDestPhase(int nextId)
    {
        if (sceneType != LevelSceneType.HideBoss && Phases.TryGetValue(nextId, out var phase))
        {
            _currentPhaseId = nextId;
            currentPhase = phase;
            phase.Enter();
        }
        else if (!ArePhasesOptional)
        {
            GameLog.LogErrorFormat("scene data enter : current phase is null, next phaseId: {0}", nextId);
        }
    }

    public void SceneOver()
    {
        if (!isVia && IsExistMonster)
            BattleView.Ornament.ShowMonsterClear();
        isVia = true;
    }

    public bool HasMonster(int monsterId)
    {
        foreach (var (_, phase) in Phases)
            if (phase.HasMonster(monsterId))
                return true;
        return false;
    }

    public void Dispose()
    {
        currentPhase = null;
        foreach (var (_, phase) in Phases)
            phase.Dispose();
        Phases.Clear();
        CustomPositon.Clear();
    }

    private void BuildPhases(BattleSceneInfo info)
    {
        bool isNormal = Phases == normalPhases;
        var phaseInfos = isNormal ? info.NormalList : Phases == bossPhases ? info.BossList : info.NpcList;
        if (phaseInfos.Count == 0)
            return;
        bool isResumed = isNormal && info.StartPhaseId != 0 && BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.INSTANCE_76;
        _currentPhaseId = _startPhaseId = isResumed ? info.StartPhaseId : phaseInfos[0].Id;
        foreach (var entry in phaseInfos)
        {
            if (FindPhase(entry.Id, info.NormalPhaseGroupId) is { } record)
                Phases.TryAdd(entry.Id, new LevelScenePhaseData(record, this, entry.EntityList, Own.Position));
            else if (isNormal)
                GameLog.LogErrorFormat("parse server scene:{0},phase:{1} error!", ConfigId, entry.Id);
        }
    }

    private LevelScenePhaseDatabase? FindPhase(int id, int groupId)
    {
        Predicate<LevelScenePhaseDatabase> hasId = phase => phase.GlobalId == id;
        if (Phases == normalPhases)
            return m_Database.PhaseGroups.FindLast(group => group.GlobalId == groupId && group.Phases.Exists(hasId))?.Phases.Find(hasId);
        return (Phases == bossPhases ? m_Database.BossPhases : m_Database.ShopPhases).FindLast(hasId);
    }
}
