using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Config;

/// <summary>A text of the player's language.</summary>
public sealed class LanguageConfig
{
    public string? id;
    public string? text;
}

/// <summary>The keys of the texts that the program itself shows.</summary>
internal enum LanguageKey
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

/// <summary>A record without fields, which stored files may hold.</summary>
public sealed class NewFunctionConfig;

/// <summary>Turns language keys into texts. The Lua side owns the texts; each is asked for once and then remembered.</summary>
public sealed class LanguagesConfig : ConfigContainer
{
    private readonly Dictionary<string, string> m_Caches = [];

    /// <summary>The text of a key in the loaded table; empty for no key.</summary>
    public static string GetTextOrEmpty(string? key) => string.IsNullOrEmpty(key) ? "" : DataManager.GetContainer<LanguagesConfig>().GetText(key);

    public override Type? GetRowType() => null;

    public override void Load() { }

    public override void Dispose() => m_Caches.Clear();

    /// <summary>The text of a key, or the key itself when Lua knows none.</summary>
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

    /// <summary>The text of a key with "{0}", "{1}" and so on replaced one after another, also where an earlier argument brought them in.</summary>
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
