-- The first script. The program calls Main.Start, and from then on the scripts lead.
local AutoPlay = require "App.AutoPlay"
local Options = require "App.Options"
local Catalog = require "App.Catalog"
local Session = require "App.Session"
local Update = require "App.Update"
local Views = require "Ui.Views"

Main = {}

-- Every view, by the name that scripts, levels and the program ask for. Later ones lie in front.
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

-- From here on bundles are read.
local function enterGame(token)
  GameUtil.CheckBattleConfig()
  Views.show("Notices")
  if GameMain.Instance.Launch.IsEditor and Update.isPlayable() then return Session.openEditor() end
  GameMain.Instance.Launch.InterruptedBattle = nil
  if token then Session.play(token) else Session.showTitle() end
end

function Main.Start()
  local launch = GameMain.Instance.Launch
  for _, view in ipairs(views) do Views.register(view[1], require(view[2])) end
  LuaFunctionCaller.Instance:RegisterCaller("CsharpBridge", require "CsharpBridge")
  Options.writeDefaults()
  Options.apply()
  -- The line at the end of an automatic battle names a checksum, and what a checksum covers depends on this switch.
  BattleHelper.SetSyncCheckEnable(GameUtil.IsGameLogEnable() or launch.IsAuto)

  Frames.Update:Add(Views.update)
  if launch.IsAuto then Frames.Update:Add(AutoPlay.update) end
  local token = launch.Battle or launch.InterruptedBattle
  if Update.isRequired() then
    Views.show("Update"):begin(function(isReady) enterGame(isReady and token or nil) end, token and Catalog.needsPatch(token))
  else
    enterGame(token)
  end
  local launcher = LauncherUI.Instance
  if launcher then launcher:Destroy() end
end

-- The program has come upon a damaged file.
function Main.Repair()
  if not Views.isVisible("Update") then Session.repair() end
end

-- Before a restart.
function Main.Destroy()
  Session.leave()
  Views.closeAll()
end
