namespace Frameward.App.Editor;

// Settings for pausing skill timelines at certain frames or events. They can be edited, but have no effect on battles.
public partial class BattleEditorView
{
    private const int FramePauseType = (int)BattleEditorPauseType.Frame, AttackPauseType = (int)BattleEditorPauseType.Attack;

    /// <summary>The frames at which each skill should pause, keyed by skill id.</summary>
    public static OrderedMap<int, List<int>> m_SkillPauseFrameDic = new();

    /// <summary>The ids of the skills that should pause when their hitbox becomes active.</summary>
    public static List<int> m_SkillAttackBoxPauseList = [];

    public static string m_SkillPauseContent = "";

    private TextField _skillPauseField = null!;

    public void ShowSkillPpauseFrameString(string content) => _skillPauseField.Text = content;

    private static string FormatSkillPauses(int skillId)
    {
        string text = m_SkillPauseFrameDic.TryGetValue(skillId, out var frames) && frames.Count > 0 ? $"{FramePauseType}*{string.Join('*', frames)}" : "";
        return m_SkillAttackBoxPauseList.Contains(skillId) ? $"{AttackPauseType},{text}" : text;
    }

    private static string UpdateSkillPauseText() => m_SkillPauseContent = string.Join(',',
    [
        .. m_SkillPauseFrameDic.Select(entry => string.Join('*', (IEnumerable<int>)[entry.Key, FramePauseType, .. entry.Value])),
        .. m_SkillAttackBoxPauseList.Select(skillId => $"{skillId}*{AttackPauseType}"),
    ]);

    private void SetPausesForSelectedSkill(string text)
    {
        if (text == "" || _skillSettingsPanel.m_CurrentSelectItem is not { } item || ParseSkillPauses(text) is not { } settings)
            return;
        int skillId = item.SkillId;
        if (!settings.Exists(setting => setting[0] == FramePauseType))
            m_SkillPauseFrameDic.Remove(skillId);
        if (!settings.Exists(setting => setting[0] == AttackPauseType))
            m_SkillAttackBoxPauseList.Remove(skillId);
        foreach (var setting in settings)
        {
            if (setting is [AttackPauseType, ..] && !m_SkillAttackBoxPauseList.Contains(skillId))
                m_SkillAttackBoxPauseList.Add(skillId);
            else if (setting is [FramePauseType, _, ..])
                m_SkillPauseFrameDic[skillId] = setting[1..];
        }
        _skillSettingsPanel.Select(item);
    }

    /// <summary>Parses the text and replaces the pause settings of all skills. Returns false and changes nothing if the text is invalid.</summary>
    private bool TryReplaceAllSkillPauses(string text)
    {
        if (ParseSkillPauses(text) is not { } settings)
            return false;
        (m_SkillPauseFrameDic, m_SkillAttackBoxPauseList) = (new(), []);
        foreach (var setting in settings)
        {
            if (setting is [var skillId, AttackPauseType, ..])
                m_SkillAttackBoxPauseList.Add(skillId);
            else if (setting is [not 0, FramePauseType, _, ..])
                m_SkillPauseFrameDic.TryAdd(setting[0], setting[2..]);
        }
        return true;
    }

    /// <summary>
    /// Parses a comma-separated list of pause settings, each written as integers separated by asterisks. Shows an error and returns null if an integer is
    /// invalid.
    /// </summary>
    private List<List<int>>? ParseSkillPauses(string text)
    {
        List<List<int>> settings = [];
        foreach (string part in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            settings.Add([]);
            foreach (string word in part.Split('*'))
            {
                if (!TryParseIntegerOrShowError(word, out int number))
                    return null;
                settings[^1].Add(number);
            }
        }
        return settings;
    }
}

/// <summary>The events at which a skill timeline can pause.</summary>
public enum BattleEditorPauseType
{
    Frame = 0,
    Attack = 1,
}
