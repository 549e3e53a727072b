using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Records;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Netprotocol;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Helpers;

// Stores the battle editor settings in the preferences.
public static partial class BattleHelper
{
    private const string EditorJobKey = "BattleEditorJob", EditorBattleTypeKey = "BattleEditorBattleType", EditorMonstersKey = "BattleEditorMonsterData";
    private const string EditorWeaponKeyPrefix = "BattleEditorWeapon_", EditorSkillsKey = "BattleEditorSkills_"; // the job id is appended

    /// <summary>Ignores null values in the saved data, so that lists are empty instead of null.</summary>
    private static readonly JsonSerializerSettings _editorSerializerSettings = new() { NullValueHandling = NullValueHandling.Ignore };

    public static int GetEditorPrefsJobId() => Preferences.GetInt(EditorJobKey);
    public static void SaveEditorPrefsJobId(int jobId) => Preferences.Set(EditorJobKey, jobId);
    public static void ClearEditorPrefsJobId(int jobId) => Preferences.Delete(EditorJobKey);

    public static int GetEditorPrefsBattleType() => Preferences.GetInt(EditorBattleTypeKey, (int)BATTLE_TYPE.PVE);
    public static void SaveEditorPrefsBattleType(int type) => Preferences.Set(EditorBattleTypeKey, type);

    public static int GetEditorPrefsWeaponId(int jobId) => Preferences.GetInt(EditorWeaponKeyPrefix + jobId);
    public static void SaveEditorPrefsWeaponId(int jobId, int weaponId) => Preferences.Set(EditorWeaponKeyPrefix + jobId, weaponId);
    public static void ClearEditorPrefsWeaponId(int jobId) => Preferences.Delete(EditorWeaponKeyPrefix + jobId);

    /// <summary>
    /// Loads the saved skill settings of a character class (job), or empty settings if there are none. Also copies the loaded skills to the battle info.
    /// </summary>
    public static SkillSettingPage GetEditorPrefsSkills(int jobId)
    {
        if (Preferences.GetString(EditorSkillsKey + jobId) is not { Length: > 0 } stored)
            return new SkillSettingPage { jobId = jobId };
        try
        {
            var page = DeserializeEditorSettings<SkillSettingPage>(stored);
            foreach (var slot in page.tiled.Concat(page.groups))
                ClearSlotIfAnySkillIsUnknown(slot);
            UpdateBattleEditorRoleSkills(page);
            return page;
        }
        catch (JsonException e)
        {
            GameLog.LogError("EditorPrefsSkill data err! Reset now!" + e.Message);
            ClearEditorPrefsSkills(jobId);
            return new SkillSettingPage { jobId = jobId };
        }
    }

    public static void SaveEditorPrefsSkills(int jobId, SkillSettingPage page)
    {
        Preferences.Set(EditorSkillsKey + jobId, JsonConvert.SerializeObject(page));
        UpdateBattleEditorRoleSkills(page);
    }

    public static void ClearEditorPrefsSkills(int jobId) => Preferences.Delete(EditorSkillsKey + jobId);

    /// <exception cref="JsonException">The saved data is invalid.</exception>
    public static EditorMonsterPresData GetEditorPrefsMonsterData() =>
        Preferences.GetString(EditorMonstersKey) is { Length: > 0 } stored ? DeserializeEditorSettings<EditorMonsterPresData>(stored) : new();

    public static void SaveEditorPrefsMonsterData(EditorMonsterPresData data) => Preferences.Set(EditorMonstersKey, JsonConvert.SerializeObject(data));
    public static void ClearEditorPrefsMonsterData() => Preferences.Set(EditorMonstersKey, "");

    /// <summary>Copies the selected skills to the first player in the battle info. Heroes that have already been created keep their current skills.</summary>
    public static void UpdateBattleEditorRoleSkills(SkillSettingPage page)
    {
        if (ClientPlayer.BattleLevelInfo?.PlayerList is not [var player, ..])
            return;
        player.Mode = (int)(page.isGroup ? SKILLPAGE_MODE.Master : SKILLPAGE_MODE.Rookie);
        player.Combos.Clear();
        foreach (var slot in page.isGroup ? page.groups : page.tiled)
            player.Combos.Add(new SkillComboInfo { SlotId = slot.SoltId, SkillIds = { (slot.Skills ?? []).Select(skill => skill.ConfigId) } });
    }

    /// <summary>Returns whether a replay was recorded in the battle editor. <see cref="GetRecordHeader"/> reports such files as invalid.</summary>
    public static bool IsEditorReplay(string? recordName)
    {
        // Only check the header, because the title screen calls this before the config tables are loaded.
        using var reader = ReplayFiles.Open(ReplayFiles.GetPath(recordName));
        return reader?.ReadLine() is { } first && ReplayFiles.ParseHeader(first) is { roleId: 0, levelId: > 0 };
    }

    private static T DeserializeEditorSettings<T>(string json) =>
        JsonConvert.DeserializeObject<T>(json, _editorSerializerSettings) ?? throw new JsonException("The record is empty.");

    private static void ClearSlotIfAnySkillIsUnknown(ComboSkillData? slot)
    {
        if (slot == null || slot.Skills?.Contains(null!) == true)
            throw new JsonException("A slot or a skill is null.");
        if (slot.Skills?.Find(skill => DataManager.GetContainer<SkillsConfig>().GetData(skill.ConfigId) == null) is not { } unknown)
            return;
        // Skill id 0 marks an empty slot, so it is not reported as an unknown skill.
        if (unknown.ConfigId != 0)
            GameLog.LogWarningFormat("Editor Skill not exist! id:{0}", unknown.ConfigId);
        slot.Skills.Clear();
    }
}
