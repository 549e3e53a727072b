using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Config;

/// <summary>A text in the player's language.</summary>
public sealed class LanguageConfig
{
    public string? id;
    public string? text;
}

/// <summary>The localization keys that C# code uses.</summary>
internal enum LocalizationKey
{
    MaxHpNow,
    lessRebirth,
    AlreadyMaxRebirth,
    CantRebirth,
    reachSummonMax,
    skillCostNotEnough,
    recordOfOtherContent,
    UI_SkillLeanText15,
    cancelShenYuanAgain,
    MonsterFollow,
}

/// <summary>Unused. No code refers to this class.</summary>
public sealed class NewFunctionConfig;

/// <summary>Looks up localized strings by key. The strings come from Lua scripts and are cached on first use.</summary>
public sealed class LanguagesConfig : ConfigContainer
{
    private readonly Dictionary<string, string> m_Caches = [];

    /// <summary>Returns the text for a key, or an empty string if the key is null or empty.</summary>
    public static string Localize(string? key) => string.IsNullOrEmpty(key) ? "" : DataManager.GetContainer<LanguagesConfig>().GetText(key);

    public override Type? GetRowType() => null;

    public override void Load() { }

    public override void Dispose() => m_Caches.Clear();

    /// <summary>Returns the text for a key, or the key itself if there is no text.</summary>
    public string GetText(string? id)
    {
        if (id == null)
            return "";
        if (m_Caches.TryGetValue(id, out string? cachedText))
            return cachedText;
        string? text = GameLuaBridge.GetLangauge(id);
        if (string.IsNullOrEmpty(text))
            return id;
        m_Caches.Add(id, text);
        return text;
    }

    /// <summary>Returns the text for a key. The arguments replace the placeholders "{0}", "{1}" and so on.</summary>
    public string GetText(string? id, params ReadOnlySpan<object?> args)
    {
        string text = GetText(id);
        for (int i = 0; i < args.Length; i++)
        {
            string placeholder = "{" + i + "}";
            if (text.Contains(placeholder))
                text = text.Replace(placeholder, args[i]?.ToString() ?? "");
        }
        return text;
    }
}
