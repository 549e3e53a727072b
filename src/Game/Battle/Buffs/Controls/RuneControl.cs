using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Items;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Manages the runes of a unit. A rune is a short-lived charge that battle scripts can consume to start another script.</summary>
public sealed class RuneControl(BattleUnit owner) : UnitControl(owner)
{
    private readonly List<Rune> m_RuneList = [];

    /// <summary>Creates the given number of runes, up to the maximum that a unit can hold.</summary>
    public void TryCreateRune(int runeType, int num)
    {
        if (m_Owner.IsDead() || num < 1)
            return;
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        if (runeType < 1 || runeType > (global.runeLifeTimes?.Length ?? 0))
        {
            GameLog.LogErrorFormat("Rune type {0} has no entry in runeLifeTimes", runeType);
            return;
        }
        for (int i = 0; i < num && m_RuneList.Count < global.runeMaxNum; i++)
            m_RuneList.Add(new Rune((RUNE_TYPE)runeType, global.runeLifeTimes![runeType - 1]));
    }

    public int GetRuneCountByType(int type)
    {
        int count = 0;
        foreach (var rune in m_RuneList)
        {
            if ((int)rune.Type == type)
                count++;
        }
        return count;
    }

    /// <summary>
    /// Spends runes to start one of the scripts in the given RunesConfig row. If the unit has enough runes for several of them, starts the one that is listed
    /// last. Returns the id of the running script, or 0 if none was started.
    /// </summary>
    public int ExpendRuneByExpendId(int expendId, int skillId, int skillHashCode)
    {
        if (DataManager.GetContainer<RunesConfig>().GetData(expendId) is not { } rule)
        {
            GameLog.LogErrorFormat("RuneConfig index: {0} not found", expendId);
            return 0;
        }
        int runeCount = GetRuneCountByType(rule.type);
        RuneConfig.Expend? chosen = null;
        foreach (var entry in rule.expends ?? [])
        {
            if (entry.num <= runeCount)
                chosen = entry;
        }
        if (chosen is null or { id: 0 } or { num: 0 })
            return 0;

        ConsumeRunes((RUNE_TYPE)rule.type, chosen.num);
        return m_Owner.PandoraController.OpenPandora(m_Owner, chosen.id, skillId, skillHashCode);
    }

    public void UpdateLogic(int delta)
    {
        for (int i = m_RuneList.Count - 1; i >= 0; i--)
        {
            m_RuneList[i].UpdateLogic(delta);
            if (!m_RuneList[i].IsAlive)
                m_RuneList.RemoveAt(i);
        }
    }

    public override void Reset() => m_RuneList.Clear();

    public override void Dispose()
    {
        base.Dispose();
        Reset();
    }

    private void ConsumeRunes(RUNE_TYPE type, int number)
    {
        for (int i = 0; number > 0; i++)
        {
            if (m_RuneList[i].Type != type)
                continue;
            m_RuneList.RemoveAt(i--);
            number--;
        }
    }
}

/// <summary>A single rune. It expires after <c>lifeTime</c> ms.</summary>
public sealed class Rune(RUNE_TYPE type, int lifeTime)
{
    private int duration;

    public RUNE_TYPE Type { get; } = type;
    public bool IsAlive { get; private set; } = true;

    public void UpdateLogic(int delta)
    {
        duration += delta;
        IsAlive = duration < lifeTime;
    }
}
