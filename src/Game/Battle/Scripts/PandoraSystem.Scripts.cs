namespace Frameward.Game.Battle.Scripts;

// Scripts that open and end scripts, and the numbers that all scripts of a unit share.
public static partial class PandoraSystem
{
    public static void OpenPandora(int targetId, int pandoraId) => Scripts(targetId)?.OpenPandora(null, pandoraId);
    public static void AddPandoraWithUnit(int unitId, int pandoraId) => OpenPandora(unitId, pandoraId);
    public static void OpenRandPandora(int targetId, int pandoraId, int par1, int par2) => Scripts(targetId)?.OpenPandora(null, pandoraId, par1, par2);

    /// <summary>By the uid that the script's OnInit was given.</summary>
    public static void FinishPandora(int ownerId, int pandoraUid) => Scripts(ownerId)?.FinishPandora(pandoraUid);

    /// <summary>Counters last until the unit dies. Taking away stops at 0.</summary>
    public static void ChangePandoraEnergy(int unitId, int type, int changeValue, bool isAdd) => Scripts(unitId)?.ChangePandoraEnergy(type, changeValue, isAdd);

    public static int GetPandoraEnergy(int unitId, int type) => Scripts(unitId)?.GetPandoraEnergy(type) ?? 0;

    /// <summary>Named values outlast the actor's death. After a changeTime above 0 the value becomes changeValue.</summary>
    public static void SetPandoraUniqueValue(int unitId, string? key, int value, int changeTime, int changeValue)
    {
        if (!string.IsNullOrEmpty(key))
            Actor(unitId)?.PandoraController.SetPandoraUniqueParam(key, value, changeTime, changeValue);
    }

    /// <summary>0 for a name that was never set; -1 without the actor or a name.</summary>
    public static int GetPandoraUniqueValue(int unitId, string? key) =>
        string.IsNullOrEmpty(key) ? -1 : Actor(unitId)?.PandoraController.GetPandoraUniqueParam(key) ?? -1;

    public static void TriggerPandoraEvent(int unitId, int eventParam) =>
        Actor(unitId)?.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTriggerPandoraEvent, eventParam);

    private static PandoraControl? Scripts(int unitId) => GetUnit(unitId)?.PandoraController;
}
