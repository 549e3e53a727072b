using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

// Scripts that open and end scripts, and the numbers that all scripts of a unit share.
public static partial class PandoraSystem
{
    /// <summary>Opens a script on a unit, by a row of BattlePandorasConfig.</summary>
    public static void OpenPandora(int targetId, [RefersTo(typeof(BattlePandoraConfig))] int pandoraId) =>
        GetPandoraControl(targetId)?.OpenPandora(null, pandoraId);

    /// <summary>The same as <see cref="OpenPandora"/>.</summary>
    public static void AddPandoraWithUnit(int unitId, [RefersTo(typeof(BattlePandoraConfig))] int pandoraId) => OpenPandora(unitId, pandoraId);

    /// <summary>The same as <see cref="OpenPandora"/>, with two numbers as the script's args.</summary>
    public static void OpenRandPandora(int targetId, [RefersTo(typeof(BattlePandoraConfig))] int pandoraId, int par1, int par2) =>
        GetPandoraControl(targetId)?.OpenPandora(null, pandoraId, par1, par2);

    /// <summary>Ends a script, by the uid that its OnInit was given.</summary>
    public static void FinishPandora(int ownerId, int pandoraUid) => GetPandoraControl(ownerId)?.FinishPandora(pandoraUid);

    /// <summary>Adds to a counter that all scripts of the unit share, or takes away from it, down to 0. Counters last until the unit dies.</summary>
    public static void ChangePandoraEnergy(int unitId, int type, int changeValue, bool isAdd) =>
        GetPandoraControl(unitId)?.ChangePandoraEnergy(type, changeValue, isAdd);

    /// <summary>A counter of <see cref="ChangePandoraEnergy"/>; 0 when it was never set.</summary>
    public static int GetPandoraEnergy(int unitId, int type) => GetPandoraControl(unitId)?.GetPandoraEnergy(type) ?? 0;

    /// <summary>
    /// Sets a number by its name, which all scripts of the actor share; it outlasts the actor's death. After a changeTime above 0, in ms, it becomes
    /// changeValue.
    /// </summary>
    public static void SetPandoraUniqueValue(int unitId, string? key, int value, int changeTime, int changeValue)
    {
        if (!string.IsNullOrEmpty(key))
            GetActor(unitId)?.PandoraController.SetPandoraUniqueParam(key, value, changeTime, changeValue);
    }

    /// <summary>A number of <see cref="SetPandoraUniqueValue"/>: 0 for a name that was never set, -1 without the actor or a name.</summary>
    public static int GetPandoraUniqueValue(int unitId, string? key) =>
        string.IsNullOrEmpty(key) ? -1 : GetActor(unitId)?.PandoraController.GetPandoraUniqueParam(key) ?? -1;

    /// <summary>Raises OnTriggerPandoraEvent on an actor, for the scripts that listen.</summary>
    public static void TriggerPandoraEvent(int unitId, int eventParam) =>
        GetActor(unitId)?.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTriggerPandoraEvent, eventParam);

    private static PandoraControl? GetPandoraControl(int unitId) => GetUnit(unitId)?.PandoraController;
}
