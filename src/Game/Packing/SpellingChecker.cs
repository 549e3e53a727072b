using Frameward.Game.Config;

namespace Frameward.Game.Packing;

/// <summary>Where a name was not found, and nobody asks for the one that is near, finds out which of the two is misspelt.</summary>
/// <param name="placeOf">Where a text or an asset gets its name.</param>
internal sealed class SpellingChecker(ContentIndex content, ScriptChecker scripts, Func<string, (string File, int Line)?> placeOf)
{
    /// <summary>Where the name itself is wrong, that place is named instead of all that ask for it.</summary>
    public void Check(List<SourceMistake> mistakes)
    {
        foreach (string key in Enum.GetNames<ProgramText>())
            if (content.Miss(key, ContentIndex.Text) is { } text && content.NearMisses.TryGetValue(text, out var miss) && IsLeft(miss.Near) && WordsThatDiffer(miss.Near, key) != null
                && placeOf(miss.Near) is var (file, line))
                mistakes.Add(new SourceMistake(file, line, "", $"{miss.Near} is misspelt: the program asks for {key}", IsWarning: true));
        if (mistakes.Count > 0)
            CheckUses(mistakes);
    }

    private void CheckUses(List<SourceMistake> mistakes)
    {
        foreach (var misses in content.NearMisses.GroupBy(miss => miss.Value, miss => miss.Key))
        {
            var (wanted, near) = misses.Key;
            if (!IsLeft(near) || mistakes.FindAll(mistake => misses.Contains(mistake.Text)) is not [var first, ..] uses || placeOf(near) is not var (file, line)
                || WordsThatDiffer(near, wanted) is not var (given, other) || content.HasElsewhere(given, near) || scripts.Uses(given))
                continue;
            bool isCertain = uses.Count > 1 || content.HasElsewhere(other, near);
            if (!isCertain && file.StartsWith(near))
                continue; // the name tells where it stands
            mistakes.RemoveAll(uses.Contains);
            mistakes.Add(isCertain ? new SourceMistake(file, line, "", $"{near} is misspelt: {first.File}:{first.Line} asks for {wanted}", IsWarning: true)
                : first with { Text = $"{first.Text}, as line {line} of {file} has it" });
        }
    }

    private bool IsLeft(string name) => !content.IsAsked(name) && !scripts.Uses(name) && !Enum.IsDefined(typeof(ProgramText), name);

    /// <summary>The first word of a name that another has differently. Names that differ in a number are both meant.</summary>
    private static (string, string)? WordsThatDiffer(string name, string other)
    {
        var (words, others) = (Hints.WordsOf(name), Hints.WordsOf(other));
        for (int i = 0; i < words.Count && words.Count == others.Count; i++)
            if (words[i] != others[i])
                return char.IsAsciiDigit(words[i][0]) ? null : (words[i], others[i]);
        return null;
    }
}
