using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Netprotocol;

namespace Frameward.Game.Battle.Flow;

/// <summary>Unused. Scrolls the scenery between two outdoor fights, and keeps the avatars of heroes for the next fight.</summary>
public sealed class BattleOutdoorManager
{
    /// <summary>The copies of the looping scenery section, from left to right.</summary>
    private readonly List<SceneObject> m_LoopMidSceneList = [];

    private readonly Dictionary<ulong, UnitAvatar> m_CacheAtavars = [];
    private float m_MidSceneWidth, m_MidSceneStartX;

    /// <summary>Unused.</summary>
    public bool IsSaveExploreReq, IsReqingExploreFight, IsFastHangup, IsFastHangupPre;
    /// <summary>Unused. SetUpdateEnable resets it to 0.</summary>
    public int m_LocalFrameUpdateTime;

    /// <summary>The distance by which <see cref="MidSceneMove"/> scrolls the scenery per call, in world units.</summary>
    public float m_HangupOffset;

    // The players in the next fight. m_TempScene, m_TempRoomData and m_NextSceneEntity are never set.
    public List<BattlePlayerInfo> m_NextPlayerList = [];
    public SceneObject? m_TempScene;
    public LevelRoomData? m_TempRoomData;
    public SceneEntity? m_NextSceneEntity;

    public bool IsFirstOutdoorFight { get; private set; } = true;
    /// <summary>Unused. Stores the last value that was passed to SetUpdateEnable.</summary>
    public bool IsOutdoorTransitionUpdate { get; private set; }
    /// <summary>Unused. Stores the last value that was passed to SetOutdoorPortalTrigger.</summary>
    public bool IsOutdoorPortalTrigger { get; private set; }

    private static List<BattleHero> Heroes => BattleMain.Instance.BattleScene?.GetAllHeros() ?? [];

    public void SetFighted() => IsFirstOutdoorFight = false;
    public void SetOutdoorPortalTrigger(bool isTriggered) => IsOutdoorPortalTrigger = isTriggered;
    public void SetUpdateEnable(bool isEnabled) => (m_LocalFrameUpdateTime, IsOutdoorTransitionUpdate) = (0, isEnabled);
    public bool HasCacheRoleAvatar(ulong roleId) => m_CacheAtavars.ContainsKey(roleId);
    public UnitAvatar? GetCacheRoleAvatar(ulong roleId) => m_CacheAtavars.GetValueOrDefault(roleId);
    public bool IsMidSceneInit() => m_LoopMidSceneList.Count > 0;

    /// <summary>Sets the players of the next fight. Reuses the existing avatars of players who are already present.</summary>
    public void SetNextFightPlayers(List<BattlePlayerInfo> players)
    {
        m_NextPlayerList = players;
        foreach (var hero in Heroes)
            if (players.Exists(player => player.RoleBaseInfo?.RoleId == hero.GetRoleId()))
                m_CacheAtavars.TryAdd(hero.GetRoleId(), hero.Avatar);
    }

    /// <summary>Removes everything from the room, including loot and portals, except for avatars that will be reused in the next fight.</summary>
    public void RemoveOldHeros()
    {
        foreach (var hero in Heroes)
            if (HasCacheRoleAvatar(hero.GetRoleId()))
                hero.DiscardAvatar();
        BattleMain.Instance.BattleScene?.DisposeUnits();
    }

    /// <summary>Places two copies of a scenery section side by side, so that it can scroll endlessly.</summary>
    public void InitMidScene(SceneObject? section, float width)
    {
        m_MidSceneWidth = width;
        if (section == null)
            return;

        var first = section.Clone();
        ClearStaticFlags(first);
        (first.WorldPosition, first.WorldRotation) = (section.WorldPosition, section.WorldRotation);
        m_MidSceneStartX = first.WorldPosition.X;
        m_LoopMidSceneList.Add(first);
        AppendScenerySection(first.Clone());
    }

    public void MidSceneMove()
    {
        foreach (var copy in m_LoopMidSceneList)
            copy.WorldPosition -= new Vec3(m_HangupOffset, 0, 0);
        CheckMidScenePos();
    }

    public void CheckMidScenePos()
    {
        // A width of 0 would cause an infinite loop.
        while (m_MidSceneWidth > 0 && m_LoopMidSceneList is [var first, ..] && first.WorldPosition.X < m_MidSceneStartX - m_MidSceneWidth)
            ChangeMidScenePosition();
    }

    /// <summary>Moves the leftmost scenery section to the right end, so that the scenery repeats.</summary>
    public void ChangeMidScenePosition()
    {
        if (m_LoopMidSceneList is not [var first, _, ..])
            return;
        m_LoopMidSceneList.RemoveAt(0);
        AppendScenerySection(first);
    }

    /// <summary>Forgets the cached avatars. Does not reset the scenery or IsFirstOutdoorFight.</summary>
    public void ResetOutdoor()
    {
        SetUpdateEnable(false);
        ClearPreparedScene();
        m_CacheAtavars.Clear();
    }

    public void Dispose()
    {
        ClearPreparedScene();
        m_LoopMidSceneList.Clear();
    }

    private static void ClearStaticFlags(SceneObject part)
    {
        part.IsStatic = false;
        foreach (var child in part.Children)
            ClearStaticFlags(child);
    }

    private void AppendScenerySection(SceneObject copy)
    {
        copy.WorldPosition = m_LoopMidSceneList[^1].WorldPosition + new Vec3(m_MidSceneWidth, 0, 0);
        m_LoopMidSceneList.Add(copy);
    }

    private void ClearPreparedScene() => (m_TempScene, m_TempRoomData, m_NextSceneEntity) = (null, null, null);
}
