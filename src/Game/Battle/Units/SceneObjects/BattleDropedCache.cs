/*
 * Gathers drops into one list, merging those that may share a stack. AddDrops passes them one by
 * one to AddDrop, which picks the rule by type: items and coins go through AddToStack, equipment
 * and cards become entries of their own. GetDatas hands out the live list, so a caller sees later
 * additions and loses the entries on Dispose.
 */
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Items;
using Netprotocol;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>Unused. A list of collected loot. Equipment and cards are not stacked.</summary>
public sealed class BattleDropedCache : IDispose
{
    private readonly List<DropEntityInfo> _drops = [];

    public List<DropEntityInfo> GetDatas() => _drops;

    public void AddDrops(IEnumerable<DropEntityInfo> drops)
    {
        foreach (var drop in drops)
            AddDrop(drop);
    }

    public void AddDrop(DropEntityInfo drop)
    {
        switch ((DROP_TYPE)drop.Type)
        {
            // An item without a row in ItemsConfig fails this guard, matches no other case and is
            // dropped silently.
            case DROP_TYPE.OBJECT_TYPE_NORMAL when DataManager.GetContainer<ItemsConfig>().GetData(drop.Id) is { } item:
                AddToStack(drop, item.overlay);
                break;
            case DROP_TYPE.OBJECT_TYPE_COIN:
                AddToStack(drop, int.MaxValue);
                break;
            case DROP_TYPE.OBJECT_TYPE_EQUIP or DROP_TYPE.OBJECT_TYPE_CHANGE_CARD:
                AddCopy(drop, drop.Count);
                break;
        }
    }

    public void Dispose() => _drops.Clear();

    private void AddToStack(DropEntityInfo drop, int maxStackSize)
    {
        if (_drops.Find(held => held.Type == drop.Type && held.Id == drop.Id && held.Count < maxStackSize) is not { } stack)
        {
            AddCopy(drop, drop.Count);
            return;
        }
        // With a limit of 10, a stack of 8 and a drop of 5, taken is 2: the stack becomes 10 and a
        // new entry gets the other 3.
        int taken = Math.Min(drop.Count, maxStackSize - stack.Count);
        stack.Count += taken;
        if (taken < drop.Count)
            AddCopy(drop, drop.Count - taken);
    }

    // Copy the entry, because its count will change and the original belongs to a server message.
    private void AddCopy(DropEntityInfo drop, int count) => _drops.Add(new DropEntityInfo(drop) { Count = count });
}
