using System.Text;
using Frameward.Game.Shell.LuaHost;
using Lua;

namespace Frameward.ContentPipeline;

/// <summary>A Lua script of the content.</summary>
internal sealed class Script
{
    public Script(string root, string file)
    {
        RelativePath = file;
        Data = System.IO.File.ReadAllBytes(Path.Combine(root, file));
        try
        {
            LuaState.Create().Load(LuaRuntime.SkipByteOrderMark(Encoding.Latin1.GetString(Data)), file);
            Code = new LuaCodeAnalysis(Encoding.UTF8.GetString(Data));
        }
        catch (LuaCompileException e)
        {
            SyntaxError = new ContentIssue(file, e.Position.Line, "", LuaStringConverter.FromLua(e.MessageWithNearToken));
            Code = new LuaCodeAnalysis("");
        }
    }

    public string RelativePath { get; }
    public byte[] Data { get; }

    /// <summary>The file name without its folder or extension.</summary>
    public string Name => Path.GetFileNameWithoutExtension(RelativePath);

    public bool IsBattleScript => RelativePath.StartsWith(ScriptChecker.BattleScriptFolder, StringComparison.Ordinal);

    /// <summary>The variables and calls in the script. Empty if the script has a syntax error.</summary>
    public LuaCodeAnalysis Code { get; }

    public ContentIssue? SyntaxError { get; }
}
