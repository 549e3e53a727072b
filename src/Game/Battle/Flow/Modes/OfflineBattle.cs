using System.Globalization;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Skills;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A battle without a server, in which a Lua script can replace the player's skills. The game does not use this class.</summary>
public class OfflineBattle : PVEBattle
{
    /// <summary>The slots of the basic attack and of the battle editor's dodge skill. In normal battles, the dodge skill is in slot 8.</summary>
    private const int NormalAttackSlot = 0, DodgeSlot = 80;
    private const int SkillGroupCount = 3;

    /// <summary>The index of the selected skill set, or -1 if none is selected. The index is only logged and does not affect the skills.</summary>
    public static int skillGroupIndex = -1;

    public static void InitOfflineEliteSkills(int JobId)
    {
        if (JobId is 2020 or 1010)
            InitPlayerSkills(null);
    }

    public static void InitOfflineEliteSkills(bool isChange)
    {
        skillGroupIndex = Math.Max(skillGroupIndex, 0);
        if (isChange)
            skillGroupIndex = (skillGroupIndex + 1) % SkillGroupCount;
        GameLog.Log("skillGroupIndex: " + skillGroupIndex);
        InitPlayerSkills(null);
    }

    /// <summary>
    /// Replaces the skills in the player's data with those in the script variable LuaSkillManager.tempSkillString, but keeps slots 0 and 80. A hero that
    /// already exists keeps its old skills.
    /// </summary>
    /// <param name="skillInfo">Ignored.</param>
    public static void InitPlayerSkills(object? skillInfo)
    {
        var lua = ApplicationHost.Instance?.GetLua();
        string? text = lua?.Read<string>(lua.Find("LuaSkillManager.tempSkillString"));
        GameLog.Log(text ?? "");
        if (BattlePlayerManager.Instance.GetMainPlayer()?.Data is not { } player)
            return;
        if (ParseComboSkills(text) is not { } combos)
        {
            GameLog.LogErrorFormat("LuaSkillManager.tempSkillString is not a valid list of skills: {0}", text);
            return;
        }

        foreach (int slot in (ReadOnlySpan<int>)[NormalAttackSlot, DodgeSlot])
            if (player.GetComboSkillData(slot) is { } comboSkill)
                combos.Add(comboSkill);
        player.ResetComboSkill(combos);
    }

    private static List<ComboSkillData>? ParseComboSkills(string? text)
    {
        List<ComboSkillData> combos = [];
        foreach (string group in (text ?? "").Split('#'))
        {
            combos.Add(new ComboSkillData(combos.Count + 1));
            foreach (string field in group.Split(','))
            {
                if (!int.TryParse(field, CultureInfo.InvariantCulture, out int skillId))
                    return null;
                if (skillId == 0)
                    continue;
                GameLog.LogFormat("SkillId: {0}", skillId);
                combos[^1].AddSkill(new SkillData(skillId));
            }
        }
        return combos;
    }
}
