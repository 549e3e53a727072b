using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Scene;

// Applies messages from the server and from scripts to the entities in the room. Messages for unknown entities are ignored.
public partial class BattleScene
{
    private bool isSendBattleOver;

    /// <summary>Unused. Opens the treasure chest with the given uid.</summary>
    public void TreasureBoxOpen(ulong uid) => m_TreasureBoxes.Find(uid, static (box, uid) => box.Uid == uid)?.Opened();

    /// <summary>Unused. Increments the interaction count of an NPC by 1. <c>interactiveCount</c> is ignored.</summary>
    public void NPCInteractived(ulong uid, int interactiveCount) => m_Npcs.Find(uid, static (npc, uid) => npc.Uid == uid)?.Interactived();

    /// <summary>Unused. Marks an NPC's item as bought, which has no effect.</summary>
    public void BuyCommodtiy(ulong id)
    {
        foreach (var npc in m_Npcs)
            if (npc.Uid == id)
                npc.Bought();
    }

    public void SetNpcHudName(string content, int entityIndex) => GetNpc(entityIndex)?.SetHudName(content);

    /// <summary>Unused. Removes an NPC from the room.</summary>
    public void RemoveNpc(int entityIndex)
    {
        if (GetNpc(entityIndex) is not { } npc)
            return;
        npc.Dispose();
        m_Npcs.Remove(npc);
        RemoveIndexEntity(npc);
    }

    /// <summary>Unused. Removes all NPCs from the room.</summary>
    public void RemoveAllNpc() => Remove(m_Npcs, isForce: true);

    /// <summary>Destroys all destructible objects in the room without dropping their loot.</summary>
    public void KillAllDestructible()
    {
        foreach (var destructible in m_Destructibles)
            DestructibleDeath(destructible.Uid);
    }

    /// <summary>Marks the player's hero for removal in the next logic step. The hero leaves its portal immediately.</summary>
    public void PlayerLeaveUid(ulong uid)
    {
        if (m_Heros.Find(uid, static (hero, uid) => hero.GetUid() == uid) is not { } hero)
            return;
        hero.ReadyRemove();
        hero.ExitBattlePortal(); // must come second, so that the hero no longer counts as a living hero
    }

    /// <summary>Cancels the countdown of a portal. All living heroes are treated as if they had left the portal.</summary>
    public void CancelShenYuanAgain()
    {
        foreach (var hero in m_Heros)
            if (hero.IsAlive())
                hero.ExitBattlePortal();
    }

    /// <summary>Unused. Marks the room as completed.</summary>
    public void SceneOver() => Room.SceneData.SceneOver();
    /// <summary>Starts the room phase with the given id.</summary>
    public void GotoDestPhase(int nextId) => Room.SceneData.GotoDestPhase(nextId);

    /// <summary>Unused. Hides the battle UI and disables input. Only the first call has an effect.</summary>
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
