namespace Frameward.App.Tests;

/// <summary>Tests functions of the scripts in content/Lua/App.</summary>
public class AppScriptTests : AppTest
{
    /// <summary>Designers add heroes to the list in Catalog.lua.</summary>
    [Fact]
    public void AddedHeroDoesNotChangePortraitsAndTeachersOfOthers()
    {
        RunScriptOnTitleScreen("""
            local Catalog = require "App.Catalog"
            table.insert(Catalog.heroes, 1, { name = "Mira", job = 1, face = "UI/Face/Warden" })
            table.insert(Catalog.heroes, 1, { name = "Orla", job = 3, face = "UI/Face/Moth" })
            local faces = {}
            for i, face in ipairs { "Hero", "Keeper", "Warden", "Moth" } do faces[GameApi.Load("UI/Face/" .. face, Sprite)] = face end
            print("faces", faces[Catalog.loadFace(1)], faces[Catalog.loadFace(1, "Causeway:Blade")], faces[Catalog.loadFace(1, "Causeway:Mira")],
              faces[Catalog.loadFace(2, "Causeway:Mira")], faces[Catalog.loadFace(3)], Catalog.findTeacher(1).name, Catalog.findTeacher(2).name)
            """);
        Assert.Contains("faces\tHero\tHero\tWarden\tKeeper\tMoth\tLamplighter\tBlade", NonErrorLogLines);
    }

    [Fact]
    public void OnlyReplyToBattleRequestCountsAsReply()
    {
        RunScriptOnTitleScreen("""
            local Session = require "App.Session"
            Session.battle = {}
            for _, message in ipairs { 9002, 5002 } do
              require("CsharpBridge").CheckBattle_S2C(message)
              print("reply", message, Session.battle.hasReply)
            end
            """);
        Assert.Equal(["reply\t9002\tnil", "reply\t5002\ttrue"], NonErrorLogLines.Where(line => line.StartsWith("reply")));
    }

    [Fact]
    public void BattleStartsOnlyAfterLogin()
    {
        RunScriptOnTitleScreen("""
            GameSdkManager = setmetatable({ Logined = false, Inited = true, Login = function(callback) finishLogin = callback end }, { __index = GameSdkManager })
            require("App.Account").logIn("Blade")
            require("App.Session").play("Causeway")
            """);
        int frames = 0;
        RunUntil(() => ++frames == 120);
        Assert.Null(BattleMain.Instance.Battle);
        GameMain.Instance!.GetLua()!.DoString("finishLogin(false)");
        RunUntil(() => BattleMain.Instance.Battle != null);
    }

    private void RunScriptOnTitleScreen(string script)
    {
        StartGame();
        RunUntil(() => World.Find("UI/UIRoot/Title") != null);
        GameMain.Instance!.GetLua()!.DoString(script);
    }
}
