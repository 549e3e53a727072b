-- The way from the title into a battle, to its result and back.
local Keys = require "App.Keys"
local Offer = require "App.Offer"
local Options = require "App.Options"
local Sides = require "App.Sides"
local Text = require "Ui.Text"
local Update = require "App.Update"
local Views = require "Ui.Views"

local Session = {
  battle = nil, -- the one that is entered or played
}

local LINK = "Game"
local NO_CONTENT = 4 -- exit code
local LAST_LOOK = { Win = 2.4, Failure = 1, Tie = 1 } -- seconds between the end and the result; after a win the drops fly home

local launch = GameMain.Instance.Launch
local isUnattended = launch.IsAuto or launch.IsHeadless and launch.Battle ~= nil

-- The program tells of an end in the middle of its own work, which must not be torn down under it.
local function later(wait, action)
  local battle = Session.battle
  Frames:Run(function()
    coroutine.yield(wait)
    if Session.battle == battle then action() end
  end)
end

local function showTitleScene()
  World.Load("Title")
  AudioManager.Instance:PlayMusic("Dusk")
end

-- What is sent before the link says Connected vanishes.
local function connect(battle)
  local host, port = GameUtil.ServerAddress:match("^(.*):(%d+)$")
  local link = NetLinkManager.Instance:Create(LINK, NetBuffer.DafultSize)
  link.NetworkStatusEvent = function(status)
    if Session.battle ~= battle or battle.isConnected then return end
    if status == NetStatus.Connected then
      battle.isConnected = true
      BattleManager.Instance:EnterBattle(battle.levelId, battle.token)
    elseif status ~= NetStatus.BeginConnect then
      Session.fail("Error_NoServer")
    end
  end
  link:ConnectToServer(host, tonumber(port))
end

-- All that the result shows, in plain tables: the battle may be gone by then.
local function sumUp(battle)
  local statistics, roleId = BattleManager.Instance:GetStatisticsData(), Session.roleId()
  local result = {
    note = Sides.sumUp(), outcome = launch.Outcome, token = battle.token, place = battle.place, drops = battle.drops, goals = {},
    job = Sides.ownJob(), grade = statistics:GetFinalRate(), time = statistics:GetBattleTime(),
    damage = statistics:GetHurtAmount(roleId), hits = statistics:GetAttackCount(roleId), criticals = statistics:GetCritCount(roleId),
    hitsTaken = statistics:GetBeHitCount(roleId), rebirths = statistics:GetRebornCount(roleId),
  }
  local ranks = statistics:GetScoreRank()
  for i, limit in ipairs(Content.RankGoals(battle.levelId)) do
    local rank = ranks[i - 1]
    result.goals[i] = { kind = rank.rankType, limit = limit, value = tonumber(rank.rankValue), isMet = rank.isSuccess }
  end
  return result
end

-- The player's own role; 0 without a battle.
function Session.roleId()
  return Content.OwnRole()
end

-- Takes away the battle, however far it has come, and all views but the notices.
function Session.leave()
  if Session.battle then
    Session.battle = nil
    BattleManager.Instance:Dispose()
    NetLinkManager.Instance:Dispose(LINK)
  end
  Views.closeAll("Notices")
  Keys.install()
end

function Session.showTitle()
  Session.leave()
  showTitleScene()
  Views.show("Title")
end

-- The token names a set-up and perhaps a hero: "Causeway:Blade".
function Session.play(token)
  Session.leave()
  -- With files missing or of two versions, a battle would go otherwise than on the server.
  if not Update.isPlayable() or Offer.isLate(token) and not Update.isPatched() then
    return Views.show("Update"):begin(function(isReady)
      if isReady then Session.play(token) else Session.showTitle() end
    end, Offer.isLate(token))
  end
  local setup = token:match("^[^:]*")
  local battle = { token = token, levelId = Content.LevelOf(setup), place = Text.find("Setup_" .. setup) or setup, drops = {} }
  Session.battle = battle
  Views.show("Loading"):begin(battle.place)
  BattleHelper.SetSyncCheckLogWriteEnable(Options.isOn "WriteSyncLog")
  BattleManager.Instance.IsAutoFight = launch.IsAuto
  connect(battle)
end

-- Notes a pick-up for the result.
function Session.collect(name, count)
  local drops = Session.battle.drops
  for _, drop in ipairs(drops) do
    if drop.name == name then
      drop.count = drop.count + count
      return
    end
  end
  drops[#drops + 1] = { name = name, count = count }
end

-- The battle cannot be entered or played on.
function Session.fail(reason)
  local battle = Session.battle
  if not battle or battle.result then return end
  if isUnattended then
    print(Text.get(reason))
    return Application.Quit(NO_CONTENT)
  end
  later(Wait.Frame, function()
    Session.leave()
    Views.show("Loading"):fail(battle.place, reason)
  end)
end

-- The battle is to be left at once: it was given up, or was a lesson. If it has a result, that comes in this same frame.
function Session.abandon()
  local battle = Session.battle
  if not battle then return end
  battle.isAbandoned = true
  later(Wait.Frame, function()
    if not battle.result then return Session.showTitle() end
    Session.leave()
    showTitleScene()
    Views.show("Result"):present(battle.result)
  end)
end

-- The server has answered the end of the battle.
function Session.finish()
  local battle = Session.battle
  battle.result = sumUp(battle)
  BattleManager.Instance:ReportPlayModeFinish()
  if launch.Battle or launch.IsAuto then launch:Report() end
  if isUnattended then return Application.Quit(0) end
  Views.closeAll("Notices")
  if battle.isAbandoned then return end
  later(Wait.RealSeconds(LAST_LOOK[battle.result.outcome] or 0), function() Views.show("Result"):present(battle.result) end)
end

return Session
