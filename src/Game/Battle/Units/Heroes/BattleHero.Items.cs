using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Units.Heroes;

// The hero's items, both those that the player can use and those that skills consume.
public partial class BattleHero
{
    private readonly List<BattleItem> m_ItemList = [];
    private readonly List<ItemStack> m_SkillCostItems = [];

    public IReadOnlyList<BattleItem> Items => m_ItemList;
    public IReadOnlyList<ItemStack> SkillCostItems => m_SkillCostItems;

    public BattleItem? GetItem(int configId)
    {
        foreach (var item in m_ItemList)
            if (item.ConfigId == configId)
                return item;
        return null;
    }

    public BattleItem? GetItem(BATTLEITEM_MAINTYPE itemType)
    {
        foreach (var item in m_ItemList)
            if (item.MainType == itemType)
                return item;
        return null;
    }

    public override void UpdateItem(int delta)
    {
        foreach (var item in m_ItemList)
            item.UpdateLogic(delta);
    }

    /// <summary>Returns whether the hero has the items that a skill costs. In training, skills do not consume items.</summary>
    internal bool HasSkillItems(int id, int num) =>
        BattleHelper.GetBattleType() == BATTLE_TYPE.Train || IsDoesNotConsumeSkillItem(id) || FindSkillItemStack(id, num) >= 0;

    /// <summary>Pays the item cost of a skill from a single stack. Returns false if no stack contains enough items.</summary>
    public bool SpendSkillItem(int id, int num)
    {
        if (!IsDoesNotConsumeSkillItem(id) && !TrySpendFromSingleStack(id, num))
            return false;
        NotifySkillItemsSpent(id, num);
        return true;
    }

    /// <summary>Removes up to <paramref name="num"/> items from each stack with this id, unless skills can use the item for free.</summary>
    public void SpendExtraSkillItem(int id, int num)
    {
        if (IsDoesNotConsumeSkillItem(id))
        {
            NotifySkillItemsSpent(id, num);
            return;
        }
        for (int i = 0; i < m_SkillCostItems.Count; i++)
        {
            var stack = m_SkillCostItems[i];
            if (stack.ConfigId != id || stack.Count < 1)
                continue;
            int taken = Math.Min(num, stack.Count);
            m_SkillCostItems[i] = stack with { Count = stack.Count - taken };
            NotifySkillItemsSpent(id, taken);
        }
    }

    /// <summary>Handles the item cost of a skill during training. Notifies scripts, but does not consume any items.</summary>
    public bool SpendSkillItemTrain(int id, int num)
    {
        if (Global.cultivateItems.AsSpan().Contains(id))
            NotifySkillItemsSpent(id, num);
        return true;
    }

    public void SpendExtraSkillItemTrain(int id, int num) => SpendSkillItemTrain(id, num);

    /// <summary>Returns whether skills can use the item in the current level without consuming it.</summary>
    public bool IsDoesNotConsumeSkillItem(int id)
    {
        foreach (var freeItem in Global.itemspecial01s ?? [])
            if (freeItem.id == id && freeItem.type == BattleMain.Instance.GetLevelConfig()?.levelType)
                return true;
        return false;
    }

    /// <summary>Requests the use of a healing item if the local hero's HP is low and automatic use is enabled.</summary>
    public void CheckAutoUseHpItem()
    {
        if (!IsMainActor() || m_PlayerData is not { IsAutoUseHp: true } player || ClientPlayer.BattleType == BATTLE_TYPE.Train || ClientPlayer.IsPlayRecord)
            return;
        if (Attr.HP < 1 || Attr.HP >= (Attr.GetMaxHpF() * new FFactor(player.CostItemPercent, 100)).integer)
            return;
        // Request only one item at a time, even if the hero has several kinds.
        if (m_ItemList.Exists(static item => item is { MainType: BATTLEITEM_MAINTYPE.Medicine, IsNetLock: true }))
            return;
        foreach (var item in m_ItemList)
        {
            if (item.MainType != BATTLEITEM_MAINTYPE.Medicine || !item.CanUse(out _, out _))
                continue;
            BattleManager.Instance.ReqUseItem(item);
            return;
        }
    }

    /// <summary>
    /// Handles the server's response to the local player's request to use an item. If the request was accepted, sends the frame command that uses the item.
    /// </summary>
    public void OnReceiveUseItem(UseItemInBattleRspNet resp)
    {
        GameLog.Log($"use item result, id: {resp.ConfigId}, isSuccess: {resp.Ret == 0}");
        if (GetItem(resp.ConfigId) is not { } item)
            return;
        if (resp.Ret != 0)
        {
            item.Unlock();
            if (item.MainType == BATTLEITEM_MAINTYPE.RebornCoin)
                BattleMain.Instance.Battle?.OnReviveRejected(this);
            return;
        }
        FrameSyncMgr.Instance.SendFrameCommand(new UseItemFrame { ConfigId = resp.ConfigId, Count = resp.Count });
        if (item.MainType == BATTLEITEM_MAINTYPE.RebornCoin)
            GameLuaBridge.HideView("RevivePopView");
    }

    /// <summary>Creates the hero's usable items. Items that skills consume are moved to a separate list.</summary>
    private void InitItem(PlayerData player)
    {
        var held = player.m_ItemList;
        // Do not change the order of iteration, because a skill takes its item cost from the first stack that is large enough.
        for (int i = held.Count - 1; i >= 0; i--)
        {
            if (!Global.skillCostItems.AsSpan().Contains(held[i].ConfigId))
                continue;
            m_SkillCostItems.Add(held[i]);
            held.RemoveAt(i);
        }
        foreach (var stack in held)
            m_ItemList.Add(new BattleItem(this, stack.ConfigId, stack.Count));
    }

    private bool TrySpendFromSingleStack(int id, int num)
    {
        if (FindSkillItemStack(id, num) is not (>= 0 and var i))
            return false;
        m_SkillCostItems[i] = m_SkillCostItems[i] with { Count = m_SkillCostItems[i].Count - num };
        return true;
    }

    /// <summary>Returns the index of the first stack with enough items, or -1.</summary>
    private int FindSkillItemStack(int id, int num)
    {
        for (int i = 0; i < m_SkillCostItems.Count; i++)
            if (m_SkillCostItems[i].ConfigId == id && m_SkillCostItems[i].Count >= num)
                return i;
        return -1;
    }

    private void NotifySkillItemsSpent(int id, int num) => EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaSkillCostItems, id, num);

    private void DisposeItems()
    {
        foreach (var item in m_ItemList)
            item.Dispose();
        m_ItemList.Clear();
        m_SkillCostItems.Clear();
    }
}
