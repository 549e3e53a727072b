using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Limits the damage that an actor takes from a single hit. The limits are added by battle scripts and are permanent.</summary>
public sealed class ProtectControl(BattleActor actor)
{
    private readonly BattleActor m_Actor = actor;
    private readonly List<BaseProtect> m_ProtectList = [];

    /// <summary>Caps the damage of each hit at reduceRate/1000 of max HP. Returns the id of the cap.</summary>
    public int AddProtect(long reduceRate)
    {
        var protect = new BaseProtect(reduceRate);
        m_ProtectList.Add(protect);
        return protect.m_HashCode;
    }

    /// <summary>Applies all damage limits to a hit and returns the resulting damage. Damage values are negative.</summary>
    public long ApplyReduce(long srcValue)
    {
        for (int i = 0; i < m_ProtectList.Count && srcValue != 0; i++)
            srcValue = m_ProtectList[i].ApplyReduce(srcValue, m_Actor);
        return srcValue;
    }

    public void Dispose() => m_ProtectList.Clear();
}

/// <summary>A limit for the damage of a single hit.</summary>
public sealed class BaseProtect
{
    public BaseProtect(long reduceRate)
    {
        BattleHelper.GenerateGameHash(ref BattleHashDefine.ProtectHash);
        m_HashCode = BattleHashDefine.ProtectHash;
        reduceValue = reduceRate;
    }

    public int m_HashCode { get; }

    /// <summary>The maximum damage per hit in thousandths of max HP, or 0 for no limit.</summary>
    public long reduceValue { get; }

    public long ApplyReduce(long srcValue, BattleActor actor)
    {
        if (reduceValue == 0)
            return srcValue;
        int cap = (new FFactor(actor.UnitData.Attr!.GetMaxHp() * 1000L) * new FFactor(reduceValue)).integer;
        return Math.Abs((float)srcValue) > cap ? -cap : srcValue;
    }
}
