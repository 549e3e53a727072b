namespace Frameward.App.Editor;

// Where the timelines of skills are to pause. The settings are kept and shown; no battle looks at them.
// A setting is a kind and its frames, joined by "*"; in the text of all skills the skill stands before it.
public partial class BattleEditorView
{
    private const int PauseAtFrames = (int)BattleEditorPauseType.Frame, PauseAtAttack = (int)BattleEditorPauseType.Attack;

    /// <summary>Frames by skill.</summary>
    public static OrderedMap<int, List<int>> m_SkillPauseFrameDic = new();

    /// <summary>The skills that pause at an attack box.</summary>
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

    /// <summary>False when the text is refused; the settings stay then.</summary>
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

    /// <summary>The numbers of each setting; null, and said, when one is none.</summary>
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

/// <summary>What a skill's timeline is to pause at.</summary>
public enum BattleEditorPauseType
{
    Frame = 0,
    Attack = 1,
}
