/*
 * Tests how logging is switched on and off, how that setting reaches the disk, and how exceptions
 * get to a log server. FileManager.Init reads the saved setting, so the tests prepare a file or a
 * flag first, call Init, and then look at LogLines. The server test sets the log configuration
 * before it logs, because the address, user and role fields of the record come from there.
 */
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Shell;

public class LoggingTests : ShellTest
{
    [Fact]
    public void DisabledGameLogDropsMessages()
    {
        // No setting was saved here, so logging stays off after Init.
        FileManager.Init();
        Assert.False(GameLog.IsDebugLogEnable);
        GameLog.LogError("unheard");
        GameLog.LogFormat("{0}", "unheard");
        // The counter shows whether the interpolated string is built: it stays 0 if a disabled log
        // skips the formatting as well as the output.
        int formattedCount = 0;
        GameLog.Log($"unheard {++formattedCount}");
        Assert.Equal(0, formattedCount);
        Assert.Empty(LogLines);
    }

    [Fact]
    public void GameLogSettingIsSaved()
    {
        GameUtil.SetGameLogEnable(true);
        GameUtil.SetGameLogEnable(true);
        // Clearing the flag in memory proves that Init restores it from the saved file.
        GameLog.IsDebugLogEnable = false;
        FileManager.Init();
        GameLog.LogWarningFormat("{0} {1}", "heard", 2);
        Assert.Equal("heard 2", LogLines[^1]);
        Assert.Equal("{\"IsGameLogEnable\":true}", File.ReadAllText(FileManager.GameDebugPath + "/GameDebug.json"));
    }

    [Theory]
    [InlineData("{\"IsGameLogEnable\": tr")]
    [InlineData("")]
    public void CorruptedDebugSettingsAreReset(string text)
    {
        Directory.CreateDirectory(Application.UserDataFolder + "/GameDebug");
        File.WriteAllText(Application.UserDataFolder + "/GameDebug/GameDebug.json", text);
        // The flag starts as true, so the final false must come from the reset.
        GameDebug.Instance.IsGameLogEnable = true;
        FileManager.Init();
        Assert.Contains("DeSerialize GameDebug Folder GameDebug.json error", LogLines);
        Assert.False(GameDebug.Instance.IsGameLogEnable);
        Assert.Equal(Application.UserDataFolder + "/blocks", FileManager.GetLocalSplitFolder());
    }

    [Fact]
    public async Task OnlyFirstExceptionIsSentToLogServer()
    {
        using var server = new FileServer();
        LoggerMono.Instance.SetLogConfig(server.Root, "channel", "1.0", "1.2", 7, "user", "", "name");
        Log.Exception(new InvalidOperationException("first"));
        Log.Exception(new InvalidOperationException("second"));
        // The limit of 3 keeps the spaces inside the JSON body: path, content type, then the rest.
        string[] posted = (await server.FirstPostRequest.Task.WaitAsync(TimeSpan.FromSeconds(20))).Split(' ', 3);
        Assert.Equal(["stats/game/debug", "application/json"], posted[..2]);
        JObject record = JObject.Parse(posted[2]);
        Assert.Equal("channel,app_ver,res_ver,server_id,user_id,role_id,role_name,log,time,ext", string.Join(",", record.Properties().Select(p => p.Name)));
        Assert.StartsWith("Exception：InvalidOperationException: first\n", (string?)record["log"]);
        Assert.StartsWith("deviceModel:", (string?)record["ext"]);
        Assert.Single(server.Requests);
    }
}
