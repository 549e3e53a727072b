using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

// Functions for starting and ending scripts, and for accessing the values that all scripts of a unit share.
public static partial class PandoraSystem
{
    /// <summary>Starts a script from BattlePandorasConfig on a unit.</summary>
    public static void OpenPandora(int targetId, [RefersTo(typeof(BattlePandoraConfig))] int pandoraId) =>
        GetScriptControl(targetId)?.OpenPandora(null, pandoraId);

    /// <summary>Starts a script on a unit. The same as <see cref="OpenPandora"/>.</summary>
    public static void AddPandoraWithUnit(int unitId, [RefersTo(typeof(BattlePandoraConfig))] int pandoraId) => OpenPandora(unitId, pandoraId);

    /// <summary>Same as <see cref="OpenPandora"/>, but passes two numbers to the script's OnInit function.</summary>
    public static void OpenRandPandora(int targetId, [RefersTo(typeof(BattlePandoraConfig))] int pandoraId, int par1, int par2) =>
        GetScriptControl(targetId)?.OpenPandora(null, pandoraId, par1, par2);

    /// <summary>Ends the script with the given uid. A script receives its own uid in OnInit.</summary>
    public static void FinishPandora(int ownerId, int pandoraUid) => GetScriptControl(ownerId)?.FinishPandora(pandoraUid);

    /// <summary>
    /// Increases or decreases a counter that all scripts of the unit share. Decreasing the counter cannot make it negative, but adding a negative changeValue
    /// can. The counter is reset when the unit dies.
    /// </summary>
    public static void ChangePandoraEnergy(int unitId, int type, int changeValue, bool isAdd) =>
        GetScriptControl(unitId)?.ChangePandoraEnergy(type, changeValue, isAdd);

    /// <summary>Returns a counter set by <see cref="ChangePandoraEnergy"/>, or 0 if it is not set.</summary>
    public static int GetPandoraEnergy(int unitId, int type) => GetScriptControl(unitId)?.GetPandoraEnergy(type) ?? 0;

    /// <summary>Sets a named value that is shared by all scripts of the actor and survives its death.</summary>
    /// <param name="changeTime">The delay in ms before the value changes to changeValue. 0 = no new change, but a change from an earlier call still
    /// takes place.</param>
    /// <param name="changeValue">The value after the delay.</param>
    public static void SetPandoraUniqueValue(int unitId, string? key, int value, int changeTime, int changeValue)
    {
        if (!string.IsNullOrEmpty(key))
            GetActor(unitId)?.PandoraController.SetPandoraUniqueParam(key, value, changeTime, changeValue);
    }

    /// <summary>
    /// Returns a value set by <see cref="SetPandoraUniqueValue"/>. Returns 0 if it is not set, or -1 if the actor does not exist or the key is empty.
    /// </summary>
    public static int GetPandoraUniqueValue(int unitId, string? key) =>
        string.IsNullOrEmpty(key) ? -1 : GetActor(unitId)?.PandoraController.GetPandoraUniqueParam(key) ?? -1;

    /// <summary>Raises the event OnTriggerPandoraEvent on an actor.</summary>
    public static void TriggerPandoraEvent(int unitId, int eventParam) =>
        GetActor(unitId)?.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTriggerPandoraEvent, eventParam);

    private static PandoraControl? GetScriptControl(int unitId) => GetUnit(unitId)?.PandoraController;
}
