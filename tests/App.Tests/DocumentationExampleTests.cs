using System.Text.RegularExpressions;

namespace Frameward.App.Tests;

public class DocumentationExampleTests
{
    /// <summary>The game does not start if a table contains an id twice, so readers could not try an example whose id is in use.</summary>
    [Fact]
    public void NewTableRowsInExamplesHaveUnusedIds()
    {
        string content = ContentPackage.FindContentSourceFolder()!;
        var usedIds = new List<string>();
        int rowCount = 0;
        foreach (string page in Directory.GetFiles(content + "/../docs", "*.md"))
        {
            string text = File.ReadAllText(page);
            foreach (Match row in Regex.Matches(text, @"^ *\{\s*""id"": (\d+)", RegexOptions.Multiline))
            {
                string textBefore = text[..row.Index], id = row.Groups[1].Value;
                string table = Regex.Match(textBefore, @"\w+sConfig\b", RegexOptions.RightToLeft).Value;
                if (table == "" || Regex.IsMatch(textBefore, $@"\b{id}\b"))
                    continue; // the example changes an existing row, or a row from an earlier example
                rowCount++;
                // The tables of skills consist of several files.
                string files = Regex.IsMatch(table, @"^Skill\d?sConfig$") ? "Skill*sConfig.json" : table + ".json";
                if (Directory.GetFiles(content + "/Config/Json", files).Any(file => Regex.IsMatch(File.ReadAllText(file), $@"""id"": {id}\b")))
                    usedIds.Add($"{Path.GetFileName(page)}: {table} {id}");
            }
        }
        Assert.Empty(usedIds);
        Assert.InRange(rowCount, 20, 1000);
    }
}
