using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

/// <summary>The battle scripts that are open on a unit, and the counters and named values that they share.</summary>
/// <remarks>Any hook may open or end scripts or kill the owner, so every walk tests its index anew.</remarks>
public sealed class PandoraControl(BattleUnit owner) : UnitControl(owner)
{
    /// <summary>Scripts that open their like in a hook would never let a walk end.</summary>
    private const int MaxScripts = 1000;

    private readonly List<PandoraScript> pandoraList = [];
    private readonly Dictionary<int, int> pandoraEnergy = [];
    private readonly Dictionary<string, TimedValue> pandoraUniqueParam = [];
    private readonly List<ScriptHandle> _pendingAfterRebirth = [];

    private int _activeClearCount;
    private bool _wasFull;

    public List<PandoraScript> GetAllPandoraScripts() => pandoraList;

    /// <summary>Opens a script, or joins the one that runs. Answers the id to close it by; 0 when nothing was opened.</summary>
    /// <param name="caster">Null: the owner.</param>
    /// <param name="id">A <see cref="BattlePandoraConfig"/>.</param>
    /// <param name="args">What "OnInit" gets as a table.</param>
    public int OpenPandora(BattleUnit? caster, int id, params ReadOnlySpan<EventArg> args)
    {
        if (m_Owner is not { } unit || FindScriptConfig(id) is not { } config)
            return 0;
        int casterId = (caster ?? unit).EntityIndex;
        if (config.limitNum > 0 && GetNumByCaster(casterId, config.id, out PandoraScript? oldest) >= config.limitNum)
        {
            if (!config.isReplace)
                return config.isOverlay ? oldest!.AddRunner(id) : 0;
            oldest!.Dispose();
            UpdateIsAlive();
        }
        if (m_Owner == null || IsFull(config))
            return 0;

        var script = new PandoraScript(casterId, unit.EntityIndex, config);
        pandoraList.Add(script);
        int runnerId = script.AddRunner(id);
        script.Open(args);
        if (config.isOpenBroadcast)
            unit.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaPandoraOpen, id, config.id);
        return runnerId;
    }

    /// <summary>Ends a script by its own id, whatever runners it has.</summary>
    public void FinishPandora(int uid)
    {
        foreach (PandoraScript script in pandoraList)
        {
            if (script.Uid != uid)
                continue;
            script.Dispose();
            return;
        }
    }

    /// <summary>Takes a runner away. A script that is left without one ends in the next <see cref="UpdateDispose"/>.</summary>
    public void ClosePandoraByUid(int runnerId)
    {
        for (int i = 0; runnerId != 0 && i < pandoraList.Count; i++)
            pandoraList[i].TryRemoveRunner(runnerId);
    }

    internal bool IsOpen(int runnerId)
    {
        foreach (var script in pandoraList)
            if (script.HasRunner(runnerId))
                return true;
        return false;
    }

    public void UpdateLogic(int delta)
    {
        if (pandoraList.Count == 0)
            return;
        UpdateDispose();
        UpdateIsAlive();
        for (int i = 0; i < pandoraList.Count; i++)
            pandoraList[i].UpdateLogic(delta);
        UpdateDispose();
        UpdateIsAlive();
    }

    /// <summary>Ends the scripts that have no runner.</summary>
    public void UpdateDispose()
    {
        for (int i = pandoraList.Count - 1; i >= 0; i--)
        {
            if (i < pandoraList.Count && pandoraList[i].GetRunnerCount() == 0)
                pandoraList[i].Dispose();
        }
    }

    /// <summary>Ends all scripts, also those that they open meanwhile, and forgets the counters. Named values stay.</summary>
    public void ClearPandora() => ClearPandora(null);

    /// <summary>
    /// Ends the scripts of the old life as a new one begins. A hero gets new attributes, from which none may take back what it gave to the old. A monster
    /// keeps its own, so what was opened on it since its death goes on, and so does the script that revives it while it lives.
    /// </summary>
    internal void EndScriptsOnRebirth()
    {
        if (m_Owner is BattleHero)
            ClearPandora();
        else if (!m_Owner.IsDead())
            ClearPandora(pandoraList.Find(static script => script.IsExecuting));
    }

    /// <summary>Schedules a script that opens when the dead owner is revived. If it opened now, the rebirth would end it.</summary>
    internal void OpenAfterRebirth(ScriptHandle script) => _pendingAfterRebirth.Add(script);

    /// <summary>Closes a script, or cancels it if it is still waiting for the owner's rebirth.</summary>
    internal void Close(ScriptHandle script)
    {
        if (!_pendingAfterRebirth.Remove(script))
            ClosePandoraByUid(script.RunnerId);
    }

    /// <summary>Opens the scripts that were waiting for the owner's rebirth.</summary>
    internal void OpenPendingScripts()
    {
        ScriptHandle[] pendingIds = [.. _pendingAfterRebirth];
        _pendingAfterRebirth.Clear();
        foreach (var script in pendingIds)
            script.RunnerId = OpenPandora(m_Owner, script.Id);
    }

    private void ClearPandora(PandoraScript? scriptToKeep)
    {
        _activeClearCount++;
        for (int i = 0; i < pandoraList.Count; i++)
            if (pandoraList[i] != scriptToKeep)
                pandoraList[i].Dispose();
        _activeClearCount--;
        UpdateIsAlive();
        pandoraEnergy.Clear();
    }

    public override void Dispose()
    {
        ClearPandora();
        pandoraUniqueParam.Clear();
        base.Dispose();
    }

    /// <summary>Adding knows no bounds; taking away stops at 0.</summary>
    public void ChangePandoraEnergy(int type, int changeValue, bool isAdd)
    {
        if (isAdd)
            pandoraEnergy[type] = GetPandoraEnergy(type) + changeValue;
        else if (pandoraEnergy.TryGetValue(type, out int current))
            pandoraEnergy[type] = Math.Max(0, current - changeValue);
    }

    public int GetPandoraEnergy(int type) => pandoraEnergy.GetValueOrDefault(type);

    /// <summary>Stores a value. With a time above 0, a unit timer of the key's name turns it into another one then.</summary>
    public void SetPandoraUniqueParam(string key, int value, int changeTime, int changeValue)
    {
        if (!pandoraUniqueParam.TryGetValue(key, out TimedValue? stored))
            pandoraUniqueParam[key] = stored = new TimedValue();
        stored.Value = value;
        if (changeTime <= 0 || m_Owner == null)
            return;
        stored.NextValue = changeValue;
        m_Owner.TimerController.Destroy(key);
        m_Owner.TimerController.AddTimer(key, changeTime, stored.ApplyNextValue);
    }

    public int GetPandoraUniqueParam(string key) => pandoraUniqueParam.GetValueOrDefault(key)?.Value ?? 0;

    private static BattlePandoraScriptConfig? FindScriptConfig(int id)
    {
        if (DataManager.GetContainer<BattlePandorasConfig>().GetData(id) is not { } pandora)
            GameLog.LogError($"BattlePandoraConfig is not exist config! id: {id}");
        else if (DataManager.GetContainer<BattlePandoraScriptsConfig>().GetData(pandora.scriptId) is not { } config)
            GameLog.LogError($"BattlePandoraScriptConfig is not exist config! id: {id}");
        else if (string.IsNullOrEmpty(config.scriptName))
            GameLog.LogError($"BattlePandoraScriptConfig scriptName is empty! id:{id}");
        else
            return config;
        return null;
    }

    private int GetNumByCaster(int casterId, int scriptId, out PandoraScript? oldest)
    {
        int count = 0;
        oldest = null;
        foreach (PandoraScript script in pandoraList)
        {
            if (!script.IsAlive || script.CasterId != casterId || script.ScriptId != scriptId)
                continue;
            oldest ??= script;
            count++;
        }
        return count;
    }

    private bool IsFull(BattlePandoraScriptConfig config)
    {
        bool isFull = pandoraList.Count >= MaxScripts;
        if (isFull && !_wasFull)
            Log.Error($"Unit {m_Owner.EntityIndex} has {MaxScripts} scripts, so {config.scriptName} is not opened. Does one open itself without end?");
        _wasFull = isFull;
        return isFull;
    }

    private void UpdateIsAlive()
    {
        // While all are being ended the list only grows, so that none is passed over.
        if (_activeClearCount == 0)
            pandoraList.RemoveAll(static script => !script.IsAlive);
    }

    /// <summary>Identifies a script that is open, or opens at the owner's rebirth.</summary>
    /// <param name="id">A <see cref="BattlePandoraConfig"/>.</param>
    internal sealed class ScriptHandle(int id)
    {
        public int Id { get; } = id;

        /// <summary>What <see cref="OpenPandora"/> returned, or 0 before the script opens.</summary>
        public int RunnerId { get; set; }
    }

    /// <summary>Keeps the later value itself: a script that takes over the timer's name would replace the timer's arguments.</summary>
    private sealed class TimedValue
    {
        public int Value, NextValue;

        public TimerDelegate ApplyNextValue => field ??= _ => Value = NextValue;
    }
}
