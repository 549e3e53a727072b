-- The entry point of the scripts. C# code calls Main.Start after loading this file.
local AutoPlay = require "App.AutoPlay"
local Keys = require "App.Keys"
local Options = require "App.Options"
local Catalog = require "App.Catalog"
local Session = require "App.Session"
local Update = require "App.Update"
local Views = require "Ui.Views"

Main = {}

-- All views with their names, ordered from back to front. Scripts, levels and C# code use these names.
local views = {
  { "Title", "Views.TitleView" },
  { "BattleFogView", "Views.FogView" },
  { "BattleView", "Views.BattleView" },
  { "Versus", "Views.Modes.VersusView" },
  { "Conference", "Views.Modes.ConferenceView" },
  { "Support", "Views.Modes.SupportView" },
  { "Training", "Views.Modes.TrainingView" },
  { "PracticeHitCountView", "Views.Modes.HitCountView" },
  { "Endless", "Views.Modes.EndlessView" },
  { "ScreenFade", "Views.ScreenFadeView" },
  { "Update", "Views.UpdateView" },
  { "Notices", "Views.NoticesView" },
  { "RebirthButton", "Views.RebirthButtonView" },
  { "GuideTip", "Views.GuideTipView" },
  { "Dialogue", "Views.DialogueView" },
  { "TrainingChoice", "Views.Modes.TrainingChoiceView" },
  { "TrainingReport", "Views.Modes.TrainingReportView" },
  { "ConfirmNextStepsView", "Views.Modes.NextStepsView" },
  { "RevivePopView", "Views.RebirthView" },
  { "Waiting", "Views.WaitingView" },
  { "Pause", "Views.PauseView" },
  { "Result", "Views.ResultView" },
  { "Records", "Views.RecordsView" },
  { "Settings", "Views.SettingsView" },
  { "Loading", "Views.LoadingView" },
}

-- Called when all required files are installed. Assets must not be loaded from bundles before this.
local function enterGame(token)
  GameUtil.CheckBattleConfig()
  Views.show("Notices")
  if GameMain.Instance.LaunchOptions.OpenEditor and Update.isPlayable() then return Session.openEditor() end
  GameMain.Instance.LaunchOptions.InterruptedBattle = nil
  if token then Session.play(token) else Session.showTitle() end
end

function Main.Start()
  local launch = GameMain.Instance.LaunchOptions
  for _, view in ipairs(views) do Views.register(view[1], require(view[2])) end
  LuaFunctionCaller.Instance:RegisterCaller("CsharpBridge", require "CsharpBridge")
  Options.writeDefaults()
  Options.apply()
  Keys.registerPauseKey()
  -- Automatic battles print a checksum at the end. It is only calculated if the sync check is enabled.
  BattleHelper.SetSyncCheckEnable(GameUtil.IsGameLogEnable() or launch.AutoFight)

  Frames.Update:Add(Views.update)
  if launch.AutoFight then Frames.Update:Add(AutoPlay.update) end
  local token = launch.InterruptedBattle or launch.Battle
  if Update.isRequired() then
    Views.show("Update"):begin(function(isReady) enterGame(isReady and token or nil) end, token and Catalog.needsPatch(token))
  else
    enterGame(token)
  end
  local launcher = LauncherUI.Instance
  if launcher then launcher:Destroy() end
end

-- Called when a corrupted file is detected.
function Main.Repair()
  if not Views.isVisible("Update") then Session.repair() end
end

-- Called before the scripts restart.
function Main.Destroy()
  Session.leave()
  Views.closeAll()
end
