using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Google.Protobuf;

namespace Frameward.Game.Battle.Helpers;

// Helpers for offline practice battles, debug options, serialization and feedback from the player.
public partial class BattleHelper
{
    /// <summary>Whether an offline practice battle was requested. Only scripts read this value.</summary>
    public static bool m_IsOfflineElite;

    /// <summary>The id of the level for the requested practice battle.</summary>
    public static int m_OfflineEliteLevelId;

    /// <summary>Debug flag for auto-battle. Only scripts use it.</summary>
    public static bool IsGmAutoFight;

    /// <summary>Unused. Scripts can set this value, but it has no effect.</summary>
    public static int WeekAttrId;

    public static void SetGmAutoFight(bool isOn) => IsGmAutoFight = isOn;
    public static bool GetGmAutoFight() => GameUtil.IsGmBubbleEnable && IsGmAutoFight;

    /// <summary>Requests an offline practice battle by setting m_IsOfflineElite and the level id. Does not start the battle.</summary>
    public static void CreateLocalBattle() =>
        (m_IsOfflineElite, m_OfflineEliteLevelId) = (true, DataManager.GetContainer<BattleGlobalsConfig>().Global.battlePraticeLevelId);

    /// <summary>Selects the boss level for an offline practice battle. The caller must start the battle.</summary>
    public static void CreateLocalBossBattle() =>
        (m_IsOfflineElite, m_OfflineEliteLevelId) = (true, DataManager.GetContainer<BattleGlobalsConfig>().Global.battleBOSSLevelId);

    /// <summary>Serializes a protocol message for the scripts.</summary>
    public static byte[] SerializeProtoData(IMessage message) => message.ToByteArray();

    /// <summary>Serializes an object to MessagePack, the format in which table rows are stored.</summary>
    public static byte[] MsgSerialize<T>(T obj) => RecordCodec.Write(obj);

    public static T MsgDeserialize<T>(byte[] arr) => RecordCodec.Read<T>(arr);

    /// <summary>
    /// Sends the player's feedback about the current battle to the server. Does nothing if the server has already accepted feedback for this battle.
    /// </summary>
    public static void BattleFeedback(string? problem1, string? desc, string? appVerision, string? resVersion)
    {
        if (BattleMain.Instance.Battle is { IsFeedback: false })
            NetLogicBattle.Instance.C2S_BattleFeedback(problem1, desc, appVerision, resVersion);
    }
}
