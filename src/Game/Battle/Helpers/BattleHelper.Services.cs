using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Google.Protobuf;

namespace Frameward.Game.Battle.Helpers;

// Services that the battle shares with its display and with the scripted interface.
public partial class BattleHelper
{
    // A practice battle without a server was asked for
    public static bool m_IsOfflineElite;
    public static int m_OfflineEliteLevelId;

    /// <summary>Developers wish that their hero fights by itself. It is only noted here: the scripts see to it.</summary>
    public static bool IsGmAutoFight;

    public static int WeekAttrId;

    public static void SetGmAutoFight(bool isOn) => IsGmAutoFight = isOn;
    public static bool GetGmAutoFight() => GameUtil.IsGmBubbleEnable && IsGmAutoFight;

    public static void CreateLocalBattle() =>
        (m_IsOfflineElite, m_OfflineEliteLevelId) = (true, DataManager.GetContainer<BattleGlobalsConfig>().Global.battlePraticeLevelId);

    public static void CreateLocalBossBattle() =>
        (m_IsOfflineElite, m_OfflineEliteLevelId) = (true, DataManager.GetContainer<BattleGlobalsConfig>().Global.battleBOSSLevelId);

    /// <summary>A message as scripts send it.</summary>
    public static byte[] SerializeProtoData(IMessage message) => message.ToByteArray();

    /// <summary>The stored form of a record.</summary>
    public static byte[] MsgSerialize<T>(T obj) => RecordCodec.Write(obj);

    public static T MsgDeserialize<T>(byte[] arr) => RecordCodec.Read<T>(arr);

    /// <summary>Sends what the player has to say about the running battle, until the server has taken one such report.</summary>
    public static void BattleFeedback(string? problem1, string? desc, string? appVerision, string? resVersion)
    {
        if (BattleMain.Instance.Battle is { IsFeedback: false })
            NetLogicBattle.Instance.C2S_BattleFeedback(problem1, desc, appVerision, resVersion);
    }
}
