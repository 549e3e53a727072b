using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Players;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Units.Heroes;

// What the hero carries: items that its player uses, and items that some skills consume.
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

    /// <summary>Pays for a cast; false, and nothing paid, when no stack holds enough.</summary>
    public bool SpendSkillItem(int id, int num)
    {
        if (!IsDoesNotConsumeSkillItem(id) && !SpendFromOneStack(id, num))
            return false;
        NotifySkillCost(id, num);
        return true;
    }

    /// <summary>Pays a surcharge from every stack of the item, as far as each reaches.</summary>
    public void SpendExtraSkillItem(int id, int num)
    {
        for (int i = 0; i < m_SkillCostItems.Count; i++)
        {
            var stack = m_SkillCostItems[i];
            if (stack.ConfigId != id || stack.Count < 1)
                continue;
            int taken = Math.Min(num, stack.Count);
            m_SkillCostItems[i] = stack with { Count = stack.Count - taken };
            NotifySkillCost(id, taken);
        }
    }

    /// <summary>Training costs nothing, but scripts that count certain items still hear of them.</summary>
    public bool SpendSkillItemTrain(int id, int num)
    {
        if (Global.cultivateItems.AsSpan().Contains(id))
            NotifySkillCost(id, num);
        return true;
    }

    public void SpendExtraSkillItemTrain(int id, int num) => SpendSkillItemTrain(id, num);

    /// <summary>Whether skills get the item for free in this kind of level.</summary>
    public bool IsDoesNotConsumeSkillItem(int id)
    {
        foreach (var freeItem in Global.itemspecial01s ?? [])
            if (freeItem.id == id && freeItem.type == BattleMain.Instance.GetLevelConfig()?.levelType)
                return true;
        return false;
    }

    /// <summary>Lets the main hero ask for medicine by itself when its HP is low.</summary>
    public void CheckAutoUseHpItem()
    {
        if (!IsMainActor() || m_PlayerData is not { IsAutoUseHp: true } player || ClientPlayer.BattleType == BATTLE_TYPE.Train || ClientPlayer.IsPlayRecord)
            return;
        if (Attr.HP < 1 || Attr.HP >= (Attr.GetMaxHpF() * new FFactor(player.CostItemPercent, 100)).integer)
            return;
        foreach (var item in m_ItemList)
        {
            if (item.MainType != BATTLEITEM_MAINTYPE.Medicine || !item.CanUse(out _, out _))
                continue;
            BattleManager.Instance.ReqUseItem(item);
            return;
        }
    }

    /// <summary>The server's answer to the own player's request. A granted use becomes a frame command.</summary>
    public void OnReceiveUseItem(UseItemInBattleRspNet resp)
    {
        GameLog.Log($"use item result, id: {resp.ConfigId}, isSuccess: {resp.Ret == 0}");
        if (GetItem(resp.ConfigId) is not { } item)
            return;
        if (resp.Ret != 0)
        {
            item.Unlock();
            if (item.MainType == BATTLEITEM_MAINTYPE.RebornCoin)
                BattleMain.Instance.Battle?.OnRebirthRefused(this);
            return;
        }
        FrameSyncMgr.Instance.SendFrameCommand(new UseItemFrame { ConfigId = resp.ConfigId, Count = resp.Count });
        if (item.MainType == BATTLEITEM_MAINTYPE.RebornCoin)
            GameLuaBridge.HideView("RevivePopView");
    }

    /// <summary>Takes the items that skills consume out of the player's list, last first, and makes usable items of the rest.</summary>
    private void InitItem(PlayerData player)
    {
        var held = player.m_ItemList;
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

    private bool SpendFromOneStack(int id, int num)
    {
        for (int i = 0; i < m_SkillCostItems.Count; i++)
        {
            var stack = m_SkillCostItems[i];
            if (stack.ConfigId != id || stack.Count < num)
                continue;
            m_SkillCostItems[i] = stack with { Count = stack.Count - num };
            return true;
        }
        return false;
    }

    private void NotifySkillCost(int id, int num) => EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaSkillCostItems, id, num);

    private void DisposeItems()
    {
        foreach (var item in m_ItemList)
            item.Dispose();
        m_ItemList.Clear();
        m_SkillCostItems.Clear();
    }
}
