using System.Diagnostics.CodeAnalysis;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

/// <summary>Manages the battle scripts of a unit and the values that they share.</summary>
/// <remarks>Any call to a script can kill the owner or change the list of scripts.</remarks>
public sealed class PandoraControl(BattleUnit owner) : UnitControl(owner)
{
    /// <summary>The maximum number of scripts on one unit. This limit stops scripts that endlessly start new ones.</summary>
    private const int MaxScriptsPerUnit = 1000;

    private readonly List<PandoraScript> pandoraList = [];
    private readonly Dictionary<int, int> pandoraEnergy = [];
    private readonly Dictionary<string, ScriptVariable> pandoraUniqueParam = [];
    private readonly List<ScriptHandle> _scriptsToStartAfterRevival = [];

    private int _clearDepth;
    private bool _wasLimitReached;

    /// <summary>Whether the owner has lost all HP or is dead. Scripts of buffs end while the owner still counts as alive.</summary>
    private bool IsOwnerDying => m_Owner is { } unit && (unit.IsPreDead || unit.IsDead());

    public List<PandoraScript> GetAllPandoraScripts() => pandoraList;

    /// <summary>
    /// Starts a script. If too many instances are already running, the script's config determines what happens instead. Returns an id for
    /// <see cref="ClosePandoraByUid"/>, or 0 if the call had no effect.
    /// </summary>
    /// <param name="caster">The caster, or null for the owner.</param>
    /// <param name="id">The id of a <see cref="BattlePandoraConfig"/>.</param>
    /// <param name="args">The arguments for the script's "OnInit" function, passed as a table.</param>
    public int OpenPandora(BattleUnit? caster, int id, params ReadOnlySpan<EventArg> args)
    {
        if (m_Owner is not { } unit || FindScriptConfig(id) is not { } config)
            return 0;
        int casterId = (caster ?? unit).EntityIndex;
        // A script can be closed and opened again in the same logic step, for example by a buff that is removed and added again. In this case, the old script must
        // end before the new one can start.
        if (config is { isReplace: false, isOverlay: false } && HasReachedLimit(config, casterId, out _))
        {
            (unit as BattleActor)?.BuffController.EndScriptsOfDeadBuffs();
            UpdateDispose();
        }
        if (HasReachedLimit(config, casterId, out PandoraScript? oldest))
        {
            if (!config.isReplace)
                return config.isOverlay ? oldest.AddRunner(id) : 0;
            oldest.Dispose();
            UpdateIsAlive();
        }
        if (m_Owner == null || HasReachedUnitScriptLimit(config))
            return 0;

        var script = new PandoraScript(casterId, unit.EntityIndex, config);
        pandoraList.Add(script);
        int runnerId = script.AddRunner(id);
        script.Open(args);
        if (config.isOpenBroadcast)
            unit.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaPandoraOpen, id, config.id);
        return runnerId;
    }

    /// <summary>Ends the script with the given uid, even if there are still references to it.</summary>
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

    /// <summary>
    /// Removes a reference that <see cref="OpenPandora"/> added to a script. After the last reference is removed, the next <see cref="UpdateDispose"/> ends the
    /// script.
    /// </summary>
    public void ClosePandoraByUid(int runnerId)
    {
        for (int i = 0; runnerId != 0 && i < pandoraList.Count; i++)
            pandoraList[i].TryRemoveRunner(runnerId);
    }

    internal bool IsRunning(int runnerId)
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

    /// <summary>Ends all scripts that have no references left.</summary>
    public void UpdateDispose()
    {
        for (int i = pandoraList.Count - 1; i >= 0; i--)
        {
            if (i < pandoraList.Count && pandoraList[i].GetRunnerCount() == 0)
                pandoraList[i].End(IsOwnerDying);
        }
    }

    /// <summary>Ends all scripts on the unit and resets the counters that they share. Also ends scripts that start during the call.</summary>
    public void ClearPandora() => ClearPandora(null, IsOwnerDying);

    /// <summary>Ends all scripts of a revived hero, because revival resets the attributes that the scripts changed.</summary>
    internal void EndScriptsOnRevival()
    {
        if (m_Owner is BattleHero)
            ClearPandora(null, false);
        // Scripts can also call revive on a living monster. In that case, end the monster's other scripts.
        else if (!m_Owner.IsDead())
            ClearPandora(pandoraList.Find(static script => script.IsExecuting), false);
    }

    /// <summary>Schedules a script to start after the owner's revival, because the revival ends all running scripts.</summary>
    internal void ScheduleAfterRevival(ScriptHandle script) => _scriptsToStartAfterRevival.Add(script);

    /// <summary>Ends a script, or cancels it if it is still waiting for its owner to be revived.</summary>
    internal void EndOrCancel(ScriptHandle script)
    {
        if (!_scriptsToStartAfterRevival.Remove(script))
            ClosePandoraByUid(script.RunnerId);
    }

    /// <summary>Starts the scripts that were waiting for the owner's revival.</summary>
    internal void StartScriptsAfterRevival()
    {
        ScriptHandle[] pendingScripts = [.. _scriptsToStartAfterRevival];
        _scriptsToStartAfterRevival.Clear();
        foreach (var script in pendingScripts)
            script.RunnerId = OpenPandora(m_Owner, script.Id);
    }

    private void ClearPandora(PandoraScript? scriptToKeep, bool isOwnerDying)
    {
        _clearDepth++;
        for (int i = 0; i < pandoraList.Count; i++)
            if (pandoraList[i] != scriptToKeep)
                pandoraList[i].End(isOwnerDying);
        _clearDepth--;
        UpdateIsAlive();
        pandoraEnergy.Clear();
    }

    public override void Dispose()
    {
        ClearPandora(null, false);
        pandoraUniqueParam.Clear();
        base.Dispose();
    }

    /// <summary>Increases or decreases a counter. It cannot be decreased below 0.</summary>
    public void ChangePandoraEnergy(int type, int changeValue, bool isAdd)
    {
        if (isAdd)
            pandoraEnergy[type] = GetPandoraEnergy(type) + changeValue;
        else if (pandoraEnergy.TryGetValue(type, out int current))
            pandoraEnergy[type] = Math.Max(0, current - changeValue);
    }

    public int GetPandoraEnergy(int type) => pandoraEnergy.GetValueOrDefault(type);

    /// <summary>Sets a named value. If changeTime is above 0, a timer with the same name sets it to changeValue after changeTime ms.</summary>
    public void SetPandoraUniqueParam(string key, int value, int changeTime, int changeValue)
    {
        if (!pandoraUniqueParam.TryGetValue(key, out ScriptVariable? stored))
            pandoraUniqueParam[key] = stored = new ScriptVariable();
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

    private bool HasReachedLimit(BattlePandoraScriptConfig config, int casterId, [NotNullWhen(true)] out PandoraScript? oldest)
    {
        oldest = null;
        return config.limitNum > 0 && GetNumByCaster(casterId, config.id, out oldest) >= config.limitNum && oldest != null;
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

    private bool HasReachedUnitScriptLimit(BattlePandoraScriptConfig config)
    {
        bool isLimitReached = pandoraList.Count >= MaxScriptsPerUnit;
        if (isLimitReached && !_wasLimitReached)
        {
            Log.Error($"Unit {m_Owner.EntityIndex} has reached the limit of {MaxScriptsPerUnit} scripts, so {config.scriptName} is not opened. "
                + "Check whether a script keeps opening itself.");
        }
        _wasLimitReached = isLimitReached;
        return isLimitReached;
    }

    private void UpdateIsAlive()
    {
        // Do not remove scripts while ClearPandora iterates over the list.
        if (_clearDepth == 0)
            pandoraList.RemoveAll(static script => !script.IsAlive);
    }

    /// <summary>Identifies a script that is running or that will start when its owner is revived.</summary>
    /// <param name="id">The id of a <see cref="BattlePandoraConfig"/>.</param>
    internal sealed class ScriptHandle(int id)
    {
        public int Id { get; } = id;

        /// <summary>The runner id returned by <see cref="OpenPandora"/>, or 0 before the script has started.</summary>
        public int RunnerId { get; set; }
    }

    /// <summary>A script variable whose value can be changed after a delay.</summary>
    private sealed class ScriptVariable
    {
        public int Value, NextValue;

        // The timer callback that sets Value to NextValue.
        public TimerDelegate ApplyNextValue => field ??= _ => Value = NextValue;
    }
}
