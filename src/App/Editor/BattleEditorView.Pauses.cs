namespace Frameward.App.Editor;

// Edits the pause settings of skill timelines. They are stored and displayed, but no battle uses them. A setting is a type and
// its frames, separated by "*". In the text for all skills, each setting starts with the skill id.
public partial class BattleEditorView
{
    private const int PauseAtFrames = (int)BattleEditorPauseType.Frame, PauseAtAttack = (int)BattleEditorPauseType.Attack;

    /// <summary>Maps skill ids to the frames at which they pause.</summary>
    public static OrderedMap<int, List<int>> m_SkillPauseFrameDic = new();

    /// <summary>Ids of the skills that pause at their attack boxes.</summary>
    public static List<int> m_SkillAttackBoxPauseList = [];

    public static string m_SkillPauseContent = "";

    private TextField _pauseInput = null!;

    public void ShowSkillPpauseFrameString(string content) => _pauseInput.Text = content;

    private static string FormatSkillPauses(int skillId)
    {
        string text = m_SkillPauseFrameDic.TryGetValue(skillId, out var frames) && frames.Count > 0 ? $"{PauseAtFrames}*{string.Join('*', frames)}" : "";
        return m_SkillAttackBoxPauseList.Contains(skillId) ? $"{PauseAtAttack},{text}" : text;
    }

    private static string FormatAllPauses() => m_SkillPauseContent = string.Join(',',
    [
        .. m_SkillPauseFrameDic.Select(entry => string.Join('*', (IEnumerable<int>)[entry.Key, PauseAtFrames, .. entry.Value])),
        .. m_SkillAttackBoxPauseList.Select(skillId => $"{skillId}*{PauseAtAttack}"),
    ]);

    private void SubmitSkillPauses(string text)
    {
        if (text == "" || _skillSettings.m_CurrentSelectItem is not { } item || ParsePauses(text) is not { } settings)
            return;
        int skillId = item.SkillId;
        if (!settings.Exists(setting => setting[0] == PauseAtFrames))
            m_SkillPauseFrameDic.Remove(skillId);
        if (!settings.Exists(setting => setting[0] == PauseAtAttack))
            m_SkillAttackBoxPauseList.Remove(skillId);
        foreach (var setting in settings)
        {
            if (setting is [PauseAtAttack, ..] && !m_SkillAttackBoxPauseList.Contains(skillId))
                m_SkillAttackBoxPauseList.Add(skillId);
            else if (setting is [PauseAtFrames, _, ..])
                m_SkillPauseFrameDic[skillId] = setting[1..];
        }
        _skillSettings.Select(item);
    }

    /// <summary>Replaces all pause settings. Returns false and keeps the current settings if the text is invalid.</summary>
    private bool ApplyAllPauses(string text)
    {
        if (ParsePauses(text) is not { } settings)
            return false;
        (m_SkillPauseFrameDic, m_SkillAttackBoxPauseList) = (new(), []);
        foreach (var setting in settings)
        {
            if (setting is [var skillId, PauseAtAttack, ..])
                m_SkillAttackBoxPauseList.Add(skillId);
            else if (setting is [not 0, PauseAtFrames, _, ..])
                m_SkillPauseFrameDic.TryAdd(setting[0], setting[2..]);
        }
        return true;
    }

    /// <summary>Parses the integers of each setting. Shows an error and returns null if one is invalid.</summary>
    private List<List<int>>? ParsePauses(string text)
    {
        List<List<int>> settings = [];
        foreach (string part in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            settings.Add([]);
            foreach (string word in part.Split('*'))
            {
                if (!TryParseNumber(word, out int number))
                    return null;
                settings[^1].Add(number);
            }
        }
        return settings;
    }
}

/// <summary>What pauses a skill's timeline.</summary>
public enum BattleEditorPauseType
{
    Frame = 0,
    Attack = 1,
}
