using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>What is wrong in a line of a script. A class, since lists of it need no code of their own: that would be compiled anew at every start.</summary>
internal sealed record Finding(int Line, string Text);

/// <summary>A script of the content and what its code says.</summary>
internal sealed class Script
{
    private HashSet<string>? _made;

    public Script(string root, string file)
    {
        (File, Module) = (file, file[LuaLoader.Folder.Length..^".lua".Length]);
        (Name, IsForBattles) = (Path.GetFileName(Module), file.StartsWith(ScriptChecker.BattleScripts, StringComparison.Ordinal));
        Data = System.IO.File.ReadAllBytes(Path.Combine(root, file));
        Code = LuaCode.Of(Data, out var mistake);
        if (mistake is { } found)
            Mistake = new SourceMistake(file, found.Line, "", found.Text);
    }

    public string File { get; }
    public byte[] Data { get; }
    public LuaCode Code { get; }

    /// <summary>Why it does not compile; null when it does.</summary>
    public SourceMistake? Mistake { get; }

    /// <summary>The path by which others require it, with slashes.</summary>
    public string Module { get; }

    public string Name { get; }
    public bool IsForBattles { get; }

    public bool Makes(string member) => (_made ??= [.. Code.Writes.Select(write => write.Name)]).Contains(member);
}
