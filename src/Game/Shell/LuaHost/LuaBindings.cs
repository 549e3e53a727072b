/*
 * Registers with a Lua state the engine, game and .NET classes that scripts can use, and compiles
 * the battle API's bindings early. Bind first starts that compilation, then binds the attributed
 * types of the assembly that holds SceneObject, and last the two lists below. The compilation task
 * belongs to the process, not to a state, so it runs once however many states are bound.
 * WaitForPrecompilation blocks on the same task, and starts it if Bind has not done so yet.
 */
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Net;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Shell.Sdk;
using Frameward.Game.Update;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>The classes that are available in every Lua state. Other assemblies bind additional classes.</summary>
internal static class LuaBindings
{
    /// <summary>
    /// Bound one by one and without a path, unlike the .NET types below. A nested type such as
    /// ResourcesUpdater.ResState needs an entry of its own beside its outer class.
    /// </summary>
    private static readonly Type[] _gameTypes =
    [
        // Shell and update
        typeof(LuaBehaviour), typeof(LuaFunctionCaller), typeof(LuaFrameEvents), typeof(GameUtil), typeof(GameSdkManager), typeof(LogReportManager),
        typeof(LoggerMono), typeof(AssetBundleManager), typeof(AudioManager), typeof(InputManager), typeof(InputCmd), typeof(InputStatus),
        typeof(ScreenTool), typeof(UIRoot), typeof(UIAtlasSettings), typeof(EffectDot), typeof(AnimationClipOverrides),
        typeof(ResourcesUpdater), typeof(ResourcesUpdater.ResState), typeof(ResourcesUpdater.ErrorState), typeof(ResourcesUpdater.SilentState),
        typeof(InstalledFiles),

        // Battles
        typeof(BattleManager), typeof(BattleHelper), typeof(PandoraSystem), typeof(GameStatistics), typeof(PlayerStatistics), typeof(BattleStatistics),
        typeof(LevelScoreRank),
        typeof(BattlePlayerUiInfo), typeof(BattleCritData), typeof(BattlePropSolt), typeof(BATTLE_BACKTYPE), typeof(BATTLE_SCORE),
        typeof(BATTLE_PROP_SLOT), typeof(LOGICEVENT_TYPE), typeof(BATTLE_UNIT_EVENT), typeof(MONSTER_TYPE), typeof(UNIT_ABILITY_TYPE), typeof(HUD_TYPE),
        typeof(BATTLE_ATTR_TYPE), typeof(BATTLE_BASE_ATTR), typeof(BATTLE_HIGH_ATTR), typeof(BATTLE_ELEMENT_ATTR), typeof(BATTLE_EXTRA_ATTR),
        typeof(BATTLE_ABNORMAL_ATTR), typeof(BATTLE_ANGRY_ATTR), typeof(ATTR_OVERLAY_TYPE), typeof(DAMAGE_TYPE), typeof(DAMAGE_ELEMENT_TYPE),
        typeof(SKILLPAGE_MODE), typeof(SKILL_SLOT), typeof(SKILL_EXTRA_TYPE), typeof(ACTION_STATE), typeof(BUFF_TYPE), typeof(BUFF_EXTRA_TYPE),
        typeof(ShieldCreatorSourceType), typeof(FFactor), typeof(BattleRandom),

        // Network
        typeof(FRAMESYNC_MODE), typeof(NetLinkManager), typeof(NetLink), typeof(NetChannel), typeof(NetAddress), typeof(NetBuffer), typeof(NetStatus),

        // Vector types. They cannot be marked with <see cref="ScriptAccessibleAttribute"/>, because they are defined outside the engine.
        typeof(Vec2), typeof(Vec3), typeof(Quat),
    ];

    /// <summary>
    /// Each type comes with the path under which it is bound, which need not match its .NET name. A
    /// generic type is listed once per set of type arguments, because each set is a separate type:
    /// List&lt;int&gt; is System.IntList, while List&lt;string&gt; is System.TextList.
    /// </summary>
    private static readonly (Type Type, string Path)[] _dotNetTypes =
    [
        (typeof(Version), "System.Version"), (typeof(Convert), "System.Convert"),
        (typeof(File), "System.File"), (typeof(Directory), "System.Directory"), (typeof(Path), "System.Path"),
        (typeof(Dictionary<string, string>), "System.TextMap"), (typeof(List<string>), "System.TextList"), (typeof(List<int>), "System.IntList"),
        (typeof(List<bool>), "System.BoolList"), (typeof(List<SceneObject>), "System.ObjectList"),
        (typeof(List<BattlePlayerUiInfo>), "System.PlayerUiInfoList"),
    ];

    // Compiles the Lua bindings of the battle API in the background to avoid stutter during battles.
    private static readonly Lazy<Task> _precompilation = new(static () => Task.Run(static () => LuaMemberInvoker.Precompile(typeof(PandoraSystem))));

    /// <summary>Waits until the battle API has been compiled. Compilation usually finishes long before the first battle is loaded.</summary>
    public static void WaitForPrecompilation() => _precompilation.Value.Wait();

    /// <summary>
    /// Must run for each new state, since types are bound to the given runtime only.
    /// </summary>
    public static void Bind(LuaRuntime lua)
    {
        // The first read of Value starts the task, and later reads return the same one. Nothing
        // waits here, so binding goes on while the compilation runs. If it fails, the exception
        // surfaces in WaitForPrecompilation, wrapped in an AggregateException.
        _ = _precompilation.Value;
        // SceneObject only serves to find its assembly. Marked classes of other assemblies are not
        // covered by this call.
        lua.BindByAttribute<ScriptAccessibleAttribute>(typeof(SceneObject).Assembly);
        foreach (Type type in _gameTypes)
            lua.Bind(type);
        foreach (var (type, path) in _dotNetTypes)
            lua.Bind(type, path);
    }
}
