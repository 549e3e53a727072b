using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Scene;

// What the server and the scripts tell the things of the room. Unknown ids are ignored.
public partial class BattleScene
{
    private bool isSendBattleOver;

    public void TreasureBoxOpen(ulong uid) => m_TreasureBoxes.Find(uid, static (box, uid) => box.Uid == uid)?.Opened();

    /// <summary>Counts one interaction, whatever the server has counted.</summary>
    public void NPCInteractived(ulong uid, int interactiveCount) => m_Npcs.Find(uid, static (npc, uid) => npc.Uid == uid)?.Interactived();

    public void BuyCommodtiy(ulong id)
    {
        foreach (var npc in m_Npcs)
            if (npc.Uid == id)
                npc.Bought();
    }

    public void SetNpcHudName(string content, int entityIndex) => GetNpc(entityIndex)?.SetHudName(content);

    public void RemoveNpc(int entityIndex)
    {
        if (GetNpc(entityIndex) is not { } npc)
            return;
        npc.Dispose();
        m_Npcs.Remove(npc);
        RemoveIndexEntity(npc);
    }

    public void RemoveAllNpc() => Remove(m_Npcs, isForce: true);

    public void KillAllDestructible()
    {
        foreach (var destructible in m_Destructibles)
            DestructibleDeath(destructible.Uid);
    }

    /// <summary>Lets the next step take a player's hero out of the room.</summary>
    public void PlayerLeaveUid(ulong uid) => m_Heros.Find(uid, static (hero, uid) => hero.GetUid() == uid)?.ReadyRemove();

    /// <summary>Every living hero steps back from its portal.</summary>
    public void CancelShenYuanAgain()
    {
        foreach (var hero in m_Heros)
            if (hero.IsAlive())
                hero.ExitBattlePortal();
    }

    public void SceneOver() => Room.SceneData.SceneOver();
    public void GotoDestPhase(int nextId) => Room.SceneData.GotoDestPhase(nextId);

    /// <summary>Lets the end of the level be shown, once.</summary>
    public void SendLevelOver()
    {
        if (isSendBattleOver)
            return;
        InputManager.Instance.Active = false;
        BattleView.Ornament.Hide();
        GameLuaBridge.BattleViewPhaseActionShow(false);
        isSendBattleOver = true;
    }
}
