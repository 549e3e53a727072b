using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Battle.Scripts;

/// <summary>A battle script that runs on a unit. It ends when its last <see cref="PandoraRunner"/> is removed.</summary>
/// <remarks>A script function can also end its own script.</remarks>
public sealed class PandoraScript(int casterId, int ownerId, BattlePandoraScriptConfig config) : IDispose
{
    private const string ModulePrefix = "pandora.";

    private readonly List<PandoraRunner> runnerList = [];
    private LuaRuntime? _lua;
    private LuaTable? m_LuaTable;
    private LuaFunction? m_UpdateFunc;

    public int Uid { get; } = GenerateId();
    public int CasterId => casterId;
    public int OwnerId => ownerId;
    public int ScriptId { get; } = config.id;

    /// <summary>The name of the Lua module, without the prefix "pandora.". The module's global table has the same name.</summary>
    public string ScriptName { get; } = config.scriptName ?? "";

    public bool IsFrameUpdate { get; private set; } = config.isFrameUpdate;

    /// <summary>Whether the script was started successfully and has not ended yet.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>
    /// Whether the innermost running script function belongs to this script. False while the script waits for a nested call to another script.
    /// </summary>
    internal bool IsExecuting => m_LuaTable != null && m_LuaTable == _lua!.Self;

    /// <summary>Loads and compiles all scripts in advance, so that loading them does not delay a logic step.</summary>
    public static void Preload()
    {
        if (ApplicationHost.Instance?.GetLua() is not { } lua)
            return;
        foreach (string? name in DataManager.GetContainer<BattlePandoraScriptsConfig>().GetScriptNames())
            lua.Preload(ModulePrefix + name);
        LuaBindings.WaitForPrecompilation();
    }

    public int GetRunnerCount() => runnerList.Count;

    internal bool HasRunner(int runnerId)
    {
        foreach (var runner in runnerList)
            if (runner.Id == runnerId)
                return true;
        return false;
    }

    public int AddRunner(int pandoraId)
    {
        var runner = new PandoraRunner(GenerateId(), pandoraId, ScriptId);
        runnerList.Add(runner);
        if (runnerList.Count > 1)
            CallHook("AddConfig", pandoraId);
        return runner.Id;
    }

    public bool TryRemoveRunner(int runnerId)
    {
        for (int i = 0; i < runnerList.Count; i++)
        {
            if (runnerList[i].Id != runnerId)
                continue;
            runnerList.RemoveAt(i);
            CallHook("DelConfig", i + 1);
            return true;
        }
        return false;
    }

    public void Open(ReadOnlySpan<EventArg> args)
    {
        if (ScriptName == "" || CreateInstance() is not { } instance)
            return;
        if (FindFunction(instance, "OnInit") is not { } init)
        {
            GameLog.LogError($"LuaScript is not PandoraScript. can't find init function. fileName: {ScriptName}");
            return;
        }
        IsAlive = true;
        m_LuaTable = instance;
        m_UpdateFunc = FindFunction(instance, "OnUpdate");
        _lua!.TryCall(init, instance, OwnerId, Uid, ScriptId, GetDefaultRunnerConfigId(), _lua.ToTable(args));
    }

    public void UpdateLogic(int delta)
    {
        if (IsFrameUpdate && m_UpdateFunc != null)
            _lua!.TryCall(m_UpdateFunc, m_LuaTable!, delta);
    }

    public void Dispose() => End(false);

    /// <summary>Ends the script and calls its "OnDispose" function.</summary>
    /// <param name="isOwnerDying">Passed to the script, so that it can react to the death of its owner.</param>
    public void End(bool isOwnerDying)
    {
        IsFrameUpdate = IsAlive = false;
        // Clear the fields first, so that a script that ends itself in OnDispose is not disposed twice.
        LuaTable? instance = m_LuaTable;
        m_LuaTable = null;
        m_UpdateFunc = null;
        if (FindFunction(instance, "OnDispose") is { } dispose)
            _lua!.TryCall(dispose, instance!, isOwnerDying);
        runnerList.Clear();
    }

    private static int GenerateId()
    {
        BattleHelper.GenerateGameHash(ref BattleHashDefine.PandoraScriptHash);
        return BattleHashDefine.PandoraScriptHash;
    }

    private int GetDefaultRunnerConfigId() => runnerList is [var first, ..] ? first.ConfigId : 0;

    private LuaTable? CreateInstance()
    {
        _lua = ApplicationHost.Instance?.GetLua();
        if (_lua == null || !_lua.TryRequire(ModulePrefix + ScriptName) || !_lua.GetFieldOrNil(_lua.Globals, ScriptName).TryRead(out LuaTable template))
            GameLog.LogError($"Please make sure table equal scriptName. LuaScript can't find table: {ScriptName}. fileName: {ScriptName}");
        else if (FindFunction(template, "new") is not { } create)
            GameLog.LogError($"Pandora template missing! Func new() is not exist in {ScriptName}");
        else if (!_lua.TryCall(create, template).TryRead(out LuaTable instance))
            GameLog.LogError($"create Pandora failed in {ScriptName}");
        else
            return instance;
        return null;
    }

    private void CallHook(string name, int value)
    {
        if (m_LuaTable is { } instance && FindFunction(instance, name) is { } hook)
            _lua!.TryCall(hook, instance, value);
    }

    private LuaFunction? FindFunction(LuaTable? table, string name) =>
        table != null && _lua!.GetFieldOrNil(table, name).TryRead(out LuaFunction function) ? function : null;
}
