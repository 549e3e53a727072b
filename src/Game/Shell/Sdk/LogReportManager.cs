/*
 * Turns game events such as role changes, purchases and battles into JSON and passes them to the
 * store's upload call. A report method gathers its arguments into an object, Send serializes it,
 * and UploadNode logs the event name and uploads the text together with the device info. Creating,
 * entering and levelling up a role also inform DrelkaSDK, and do so before the upload, so an
 * exception there means that no event is sent. The class holds no state, and its methods do not
 * depend on being called in a particular order.
 */
using System.Globalization;
using Newtonsoft.Json;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.Sdk;

/// <summary>Sends analytics events with JSON data through the store SDK. Most functions use their parameter names as JSON keys.</summary>
public static class LogReportManager
{
    /// <summary>
    /// Renaming a parameter here also renames the key in the uploaded JSON, because the anonymous
    /// object takes its member names from the parameters. The same holds for the other methods that
    /// build their event this way.
    /// </summary>
    public static void ReportRoleCreate(string roleId, int roleLevel, string roleName, string roleCreateTime, string serverId, string serverName,
        string combatValue, string zoneId, string zoneName, string careerId, string careerName, string gender)
    {
        PlayerCharacterInfo role = CreatePlayerCharacterInfo(roleId, roleLevel, roleName, roleCreateTime, serverId, serverName, combatValue, zoneId, zoneName);
        // The shared helper fills the gender with "0", so the copy made by "with" puts in the real
        // one. The career id and name do not reach this call and travel only in the event below.
        DrelkaSDK.Instance.ReportCharacter(role with { gameRoleGender = gender }, isCreated: true);
        Send("RoleCreate", new
        {
            roleId,
            roleLevel,
            roleName,
            roleCreateTime,
            serverId,
            serverName,
            combatValue,
            zoneId,
            zoneName,
            careerId,
            careerName,
            gender,
        });
    }

    /// <summary>
    /// Only the event is sent. DrelkaSDK is not told about the deletion.
    /// </summary>
    public static void ReportRoleDelete(string roleId, string roleName, string serverId, string careerId, string careerName, string gender) =>
        Send("RoleDelete", new { roleId, roleName, serverId, careerId, careerName, gender });

    public static void ReportRoleEnter(string roleId, int roleLevel, string roleName, string roleCreateTime, string serverId, string serverName,
        string combatValue, string pointValue, string pointBalance, int pointVip, string pointParty, string zoneId, string zoneName,
        int isDeviceJailBreak)
    {
        PlayerCharacterInfo role = CreatePlayerCharacterInfo(roleId, roleLevel, roleName, roleCreateTime, serverId, serverName, combatValue, zoneId, zoneName);
        // Passing false for isCreated is what separates this call from the one for a new role. The
        // gender stays "0" here, since this method receives none.
        DrelkaSDK.Instance.ReportCharacter(role, isCreated: false);
        Send("RoleEnter", new
        {
            roleId,
            roleLevel,
            roleName,
            roleCreateTime,
            serverId,
            serverName,
            combatValue,
            pointValue,
            pointBalance,
            pointVip,
            pointParty,
            zoneId,
            zoneName,
            isDeviceJailBreak,
        });
    }

    public static void ReportRoleExit(string roleId, int roleLevel, string roleName, string roleCreateTime, string roleEnterTime, string serverId,
        string serverName, string combatValue, string pointValue, string pointBalance, int pointVip, string pointParty, string zoneId,
        string zoneName, string duration, int isDeviceJailBreak)
    {
        // Unlike entering, leaving makes no DrelkaSDK call. The time of entry and the duration are
        // both sent as the caller supplies them; neither is worked out from the other.
        Send("RoleExit", new
        {
            roleId,
            roleLevel,
            roleName,
            roleCreateTime,
            serverId,
            serverName,
            combatValue,
            pointValue,
            pointBalance,
            pointVip,
            pointParty,
            zoneId,
            zoneName,
            duration,
            roleEnterTime,
            isDeviceJailBreak,
        });
    }

    public static void ReportRoleLevelUp(string roleId, int roleLevel, string roleName, string roleCreateTime, string serverId, string serverName,
        string combatValue, string pointValue, string pointBalance, int pointVip, string pointParty, string zoneId, string zoneName,
        int beforeRoleLevel, int beforeRoleExp, int roleExp)
    {
        // DrelkaSDK receives only the new level, as text, while the event below carries it as a
        // number along with the level and experience from before.
        DrelkaSDK.Instance.ReportCharacterLevel(ToText(roleLevel));
        Send("RoleLevelUp", new
        {
            roleId,
            roleLevel,
            roleName,
            roleCreateTime,
            serverId,
            serverName,
            combatValue,
            pointValue,
            pointBalance,
            pointVip,
            pointParty,
            zoneId,
            zoneName,
            beforeRoleLevel,
            beforeRoleExp,
            roleExp,
        });
    }

    /// <summary>
    /// The change is sent as given and is not checked against the two totals. A caller reporting a
    /// rise from 100 to 150 has to pass 50 itself.
    /// </summary>
    public static void ReportRoleExpUp(int roleExp, int roleBeforeExp, int changeExpValue) =>
        Send("RoleExpUp", new { roleExp, roleBeforeExp, changeExpValue });

    public static void ReportRoleMoneyChange(int oldValue, int newValue, int type, string reason) =>
        Send("RoleMoneyChange", new { oldValue, newValue, type, reason });

    public static void ReportRoleItemChange(int itemType, int itemId, int oldValue, int newValue, string reason, int jobId) =>
        Send("RoleItemChange", new { itemType, itemId, oldValue, newValue, reason, jobId });

    public static void ReportRoleItemBuy(int itemType, int itemId, int itemCount, int moneyChange, int moneyType, int shopType) =>
        Send("RoleItemBuy", new { itemType, itemId, itemCount, moneyChange, moneyType, shopType });

    /// <summary>Sends a summary of the player's character, with all values as text.</summary>
    public static void ReportUserSnap(int careerId, string careerName, string gender, int fightValue, int strengthValue, int amount, int currency,
        string? equipValue, int magicTotal, int rankLevel, int transCurrency, string? equips, string? fashions, string? pets, string? bagItems,
        string? weaponInBags, int phtAtk, int magicAtk, string? cindralPartners, int cindralValue, string? otherData)
    {
        // The keys are written out because they differ from the parameter names, so parameters can
        // be renamed here without changing the JSON. Numbers go through ToText because the
        // dictionary holds only strings: a rank level of 12 is sent as "12", not 12.
        var snap = new OrderedDictionary<string, string?>
        {
            ["career_id"] = ToText(careerId),
            ["career_name"] = careerName,
            ["gender"] = gender,
            ["fight_value"] = ToText(fightValue),
            ["strength_points"] = ToText(strengthValue),
            ["pay_amt_td"] = ToText(amount),
            ["main_currency_stock"] = ToText(currency),
            ["equip_info"] = equipValue,
            ["magic_tolvalue"] = ToText(magicTotal),
            ["rank_level"] = ToText(rankLevel),
            ["trans_currency"] = ToText(transCurrency),
            ["equips_on"] = equips,
            ["fashions_on"] = fashions,
            ["pets"] = pets,
            ["bag_system"] = bagItems,
            ["special_weapon_1"] = weaponInBags,
            ["phy_atk"] = ToText(phtAtk),
            ["magic_atk"] = ToText(magicAtk),
            ["soul_value"] = ToText(cindralValue),
            ["soul_partner"] = cindralPartners,
            ["others"] = otherData,
        };
        // Drops these entries when they are null or empty, so their keys are missing from the JSON
        // instead of having a blank value. The other text entries, such as "soul_partner" and
        // "others", stay even when null. Each name listed must also be a key in the initializer
        // above, because the indexer throws for an unknown key. Looping over a separate array
        // allows entries to be removed from the dictionary on the way.
        foreach (string optional in (string[])["equip_info", "equips_on", "fashions_on", "pets", "bag_system", "special_weapon_1"])
        {
            if (string.IsNullOrEmpty(snap[optional]))
                snap.Remove(optional);
        }
        Send("UserSnap", snap);
    }

    public static void ReportFunnelAnalysis(string funnelType, string funnelMainStepId, string funnelSubStepId) =>
        Send("FunnelAnalysis", new { funnelType, funnelMainStepId, funnelSubStepId });

    public static void ReportPurchaseSuccess(string payAmount) => Send("PurchaseSuccess", new { payAmount });

    public static void ReportActivityFlow(string activityType, string actionType, string activityId, string activitySubId, string activitySceneId,
        Dictionary<string, string>? extData)
    {
        // The extra data is serialized on its own first, so it arrives as a string that itself
        // contains JSON and has to be parsed a second time. For example, an entry "id" with the
        // value "7" becomes "extMapData":"{\"id\":\"7\"}". Null gives an empty string, whereas an
        // empty dictionary gives "{}". The name of this local variable is also the key in the
        // event.
        string extMapData = extData == null ? "" : JsonConvert.SerializeObject(extData);
        Send("ActivityFlow", new { activityType, actionType, activityId, activitySubId, activitySceneId, extMapData });
    }

    public static void ReportWeaponCustomization(int appearanceId, int[]? componentIds)
    {
        var ext = new Dictionary<string, string> { ["id"] = ToText(appearanceId) };
        // Component keys count from 1 while the array counts from 0. Appearance 7 with components
        // 40 and 52 gives id=7, component_1=40 and component_2=52. When the array is null, the
        // comparison with a null length is false, so the loop is skipped and only the id is sent.
        for (int i = 0; i < componentIds?.Length; i++)
            ext["component_" + ToText(i + 1)] = ToText(componentIds[i]);
        ReportActivityFlow("4", "32", "1", "", "", ext);
    }

    /// <param name="eventParams">The event data as a JSON object.</param>
    public static void UploadNode(string eventName, string eventParams)
    {
        Log.Info("eventName " + eventName);
        // The JSON text is passed on unchanged and unchecked, so code that calls this method
        // directly must supply a complete object. Only the event name is logged, not the data.
        PlatformServices.Store.Upload(eventName, eventParams, GameSdkManager.GetDeviceInfo());
    }

    // The following functions do nothing, because the store does not support these events.
    public static void ReportDeposite(string productId, string productName, int productNum, string amount, string money, string sdkOrderId,
        string orderId, int orderStatus, string payAmount)
    {
    }

    public static void GameTutorial(LuaTable? luapayProperties) { }

    public static void GameEvent(string eventName, string jsonData) { }

    public static void GameEvent(string eventName, LuaTable luapayProperties) { }

    /// <summary>Reports the start or end of a battle.</summary>
    internal static void ReportPlayMode(int playModeStatus, int playModeType, string playModeId, long duration, string failReason, string teamTag,
        string teamData, string teamEquips, string dropItems, string awardItems, string rebirthTimes, string damageData, string levelScore,
        long battleUid, int battleRaidUid)
    {
        // The long and int values are written as JSON numbers, and the team, drop, award and
        // damage data as plain strings, whatever format the caller gave them.
        Send("PlayMode", new
        {
            playModeStatus,
            playModeType,
            playModeId,
            duration,
            failReason,
            teamTag,
            teamData,
            teamEquips,
            dropItems,
            awardItems,
            rebirthTimes,
            damageData,
            levelScore,
            battleUid,
            battleRaidUid,
        });
    }

    /// <summary>Serializes an object to JSON and sends it as an event. The member names become the parameter names.</summary>
    private static void Send(string eventName, object members) => UploadNode(eventName, JsonConvert.SerializeObject(members));

    /// <summary>
    /// The invariant culture keeps the text independent of the device's language settings, which
    /// can otherwise change the minus sign of a negative number.
    /// </summary>
    private static string ToText(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Builds the role record that creation and entry share, with "0" in the fields for which there
    /// is no value. The zone name and id go into the party fields. The record takes server name
    /// before server id and role name before role id, the reverse of the parameters here; as all
    /// four are strings, the compiler would not notice a swap.
    /// </summary>
    private static PlayerCharacterInfo CreatePlayerCharacterInfo(string roleId, int roleLevel, string roleName, string roleCreateTime, string serverId,
        string serverName,
        string combatValue, string zoneId, string zoneName) =>
        new(serverName, serverId, roleName, roleId, gameRoleBalance: "0", vipLevel: "0", ToText(roleLevel), partyName: zoneName, roleCreateTime,
            profession: "0", gameRoleGender: "0", gameRolePower: combatValue, partyId: zoneId, professionId: "0", partyRoleId: "0",
            partyRoleName: "0", friendlist: "0");
}
