-- The way from the title into a battle, to its result and back.
local EditorSkills = require "App.EditorSkills"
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
local NEWEST_BATTLE = "0" -- in the place of a uid
local NO_CONTENT = 4 -- exit code
local LAST_LOOK = { Win = 2.4, Failure = 1, Tie = 1, Show = 2 } -- seconds between the end and what follows; after a win the drops fly home

local SEAT_KEPT = 10 -- seconds; so long a server waits for somebody who is away
local SHORTEST_PAUSE, LONGEST_PAUSE = 0.25, 2 -- seconds between two attempts to get a link back
local STEADY = 5 -- seconds; a link that is accepted and closed again before that has not come back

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

-- Calls a function after the pause in which the end of the battle is seen. A battle that was given up has no such pause.
local function afterLastLook(battle, action)
  later(Wait.RealSeconds(LAST_LOOK[battle.result.outcome] or 0), action)
end

local function showTitleScene()
  World.Load("Title")
  AudioManager.Instance:PlayMusic("Dusk")
end

-- A link has been lost for so many seconds, and is tried again. Every client may be doing so: the pauses grow.
local function tryAgain(lost, attempt)
  later(Wait.RealSeconds(math.max(SHORTEST_PAUSE, math.min(lost / 2, LONGEST_PAUSE))), attempt)
end

-- What is sent before the link says Connected vanishes. A battle that has not been answered is asked for again, for as long as a seat is kept.
-- One that has goes on without the link, but its items need it, however late it comes back.
local function connect(battle, enter)
  local host, port = GameUtil.ServerAddress:match("^(.*):(%d+)$")
  local link = NetLinkManager.Instance:Create(LINK, NetBuffer.DafultSize)
  local hasStood, upSince, lostSince
  link.NetworkStatusEvent = function(status)
    if Session.battle ~= battle or status == NetStatus.BeginConnect then return end
    local now = Clock.RealNow
    if status == NetStatus.Connected then
      hasStood, upSince = true, now
      if not battle.isAnswered then enter() end
      return
    end
    if not hasStood then return Session.fail("Error_NoServer") end
    if not lostSince or upSince and now - upSince > STEADY then lostSince = now end
    upSince = nil
    if not battle.isAnswered and now - lostSince >= SEAT_KEPT then return Session.fail("Error_LinkLost") end
    tryAgain(now - lostSince, function() link:ReConnectToServer() end)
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
  -- To the server a conference always ends as a win.
  local conference = BattleManager.Instance:GetDragonConferenceResult()
  if conference and conference[0] == 0 and result.outcome == "Win" then result.outcome = "Failure" end
  if BattleManager.Instance:IsBattleTimeOver() and result.outcome == "Failure" then
    result.place = Text.get("Result_TimeOver", result.place, Text.clock(Content.GetTimeLimit()))
  end
  local ranks = statistics:GetScoreRank()
  for i, limit in ipairs(Content.GetRankGoals(battle.levelId)) do
    local rank = ranks[i - 1]
    result.goals[i] = { kind = rank.rankType, limit = limit, value = tonumber(rank.rankValue), isMet = rank.isSuccess }
  end
  return result
end

-- The player's own role; 0 without a battle.
function Session.roleId()
  return Content.GetLocalRoleId()
end

-- The battle is replayed or watched: the player has no hand in it.
function Session.isOnlooker()
  return Session.battle ~= nil and Session.battle.isOnlooker == true
end

-- Takes away the battle, however far it has come, and all views but the notices.
function Session.leave()
  if Session.battle then
    local isWatching = Session.battle.isWatched and not Session.battle.isOver
    Session.battle = nil
    if isWatching then BattleManager.Instance:ExitWatchBattle() end
    BattleManager.Instance:Dispose()
    NetLinkManager.Instance:Dispose(LINK)
  end
  GameUtil.BATTLE_EDITOR = false
  Views.closeAll("Notices")
  Views.tell("BattleLeft")
  Keys.install()
end

function Session.showTitle()
  Session.leave()
  showTitleScene()
  Views.show("Title")
end

-- With files missing or of two versions, a battle would go otherwise than on the server. They are fetched first, and then it is tried again.
local function isReady(token, again)
  Session.leave()
  if Update.isPlayable() and (not Offer.isLate(token) or Update.isPatched()) then return true end
  Views.show("Update"):begin(function(isFetched)
    if isFetched then again() else Session.showTitle() end
  end, Offer.isLate(token))
  return false
end

local function begin(battle)
  Session.battle, battle.drops = battle, {}
  Views.show("Loading"):begin(battle.place)
  BattleHelper.SetSyncCheckLogWriteEnable(Options.isOn "WriteSyncLog")
  BattleManager.Instance.IsAutoFight = launch.IsAuto and not battle.isOnlooker
  return battle
end

-- What goes on rests on a file that is not what it should be.
function Session.repair()
  local battle = Session.battle
  launch.InterruptedBattle = battle and not battle.result and battle.token or nil
  Session.leave()
  Views.show("Update"):begin(Session.showTitle)
end

-- The token names a set-up and perhaps a hero: "Causeway:Blade".
function Session.play(token)
  if not isReady(token, function() Session.play(token) end) then return end
  local setup = token:match("^[^:]*")
  local battle = begin { token = token, levelId = Content.GetLevelOfSetup(setup), place = Text.find("Setup_" .. setup) or setup }
  Content.LoadTables(function()
    if Session.battle ~= battle then return end
    -- The server lets only equal versions play together.
    local setupAndHero = token:find(":") and token or token .. ":"
    local request = setupAndHero .. ":" .. Update.versionInPlay()
    connect(battle, function() BattleManager.Instance:EnterBattle(battle.levelId, request) end)
  end)
end

-- Plays a file of the record folder. The set-up is nil for a level that the title does not offer.
function Session.replay(file, place, setup)
  if not isReady(setup or "", function() Session.replay(file, place, setup) end) then return end
  begin { place = place, isOnlooker = true, failure = "Error_BadRecord" }
  BattleHelper.SetRecordPlayerIndex(BattleHelper.FindRecordingPlayerIndex(file))
  BattleManager.Instance:PlayBattleRecord(file)
end

-- Looks on at the server's newest battle.
function Session.watch()
  if not isReady("", Session.watch) then return end
  local battle = begin { place = Text.get("Title_Watch"), isOnlooker = true, isWatched = true }
  connect(battle, function() BattleManager.Instance:EnterWatchBattleReq(NEWEST_BATTLE, 0, "") end)
end

-- What was replayed or watched is over. The program may say so in every frame from then on.
function Session.endShow()
  local battle = Session.battle
  if not battle or battle.isOver then return end
  if not BattleManager.Instance:IsRecordEntrance() and Views.isShown("Loading") then return Session.fail("Error_NothingToWatch") end
  battle.isOver = true
  Views.tell("ShowNormalTip", "Notice_ShowOver")
  later(Wait.RealSeconds(LAST_LOOK.Show), Session.showTitle)
end

-- Clears the way for a battle of the editor, or for its record. Such a battle never ends by itself.
local function awaitEditor(isOnlooker)
  Session.leave()
  Session.battle = { place = Text.get("Title_Editor"), isOnlooker = isOnlooker, failure = isOnlooker and "Error_BadRecord" or nil, drops = {} }
  GameUtil.BATTLE_EDITOR = true
  Views.show("Loading"):begin(Session.battle.place)
end

function Session.awaitEditorRecord()
  awaitEditor(true)
end

function Session.replayInEditor(file)
  awaitEditor(true)
  BattleManager.Instance:PlayBattleRecord(file)
end

function Session.edit()
  awaitEditor(false)
  EditorSkills.writeDefaults()
  BattleManager.Instance:EnterTestBattle()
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

-- The program gives one reason for every entry that fails.
local function explain(battle, wasAnswered)
  if battle.isLoading then return "Error_BattleBroken" end
  if not battle.isAnswered then return "Error_NoServer" end
  -- A refusal is an answer too, but it is noted only after it has failed the entry.
  return wasAnswered and "Error_LinkLost" or "enterBattleFailed"
end

-- The battle cannot be entered or played on.
function Session.fail(reason)
  local battle = Session.battle
  if not battle or battle.result or battle.isOver or InstalledFiles.IsDamaged then return end -- a repair comes in the next frame
  reason = battle.failure or reason
  local wasAnswered = battle.isAnswered
  later(Wait.NextFrame, function()
    if reason == "enterBattleFailed" then reason = explain(battle, wasAnswered) end
    if isUnattended then
      print(Text.get(reason))
      return Application.Quit(NO_CONTENT)
    end
    Session.leave()
    Views.show("Loading"):fail(battle.place, reason)
  end)
end

-- The game server has answered: the battle has its place.
function Session.noteAnswer()
  if Session.battle then Session.battle.isAnswered = true end
end

-- The servers have done their part of the entry.
function Session.noteLoading()
  if Session.battle then Session.battle.isLoading = true end
end

-- The battle's own link has been lost for so many ms, and the program's attempt to get it back has failed.
function Session.reconnect(lostMs)
  if lostMs / 1000 >= SEAT_KEPT then return Session.fail("Error_LinkLost") end
  tryAgain(lostMs / 1000, function() BattleManager.Instance:ReconnectBattleTcp() end)
end

-- Leaves a battle that was given up, or a lesson that is over. If the battle has a result, that arrives later in this same frame.
function Session.abandon()
  local battle = Session.battle
  if not battle then return end
  if battle.isOnlooker then return Session.endShow() end
  battle.isAbandoned = true
  later(Wait.NextFrame, function()
    -- A training has shown its own report.
    if not battle.result or BattleManager.Instance:IsSelfTrain() then return Session.showTitle() end
    afterLastLook(battle, function()
      Session.leave()
      showTitleScene()
      Views.show("Result"):present(battle.result)
    end)
  end)
end

-- The server has answered the end of the battle.
function Session.finish()
  local battle = Session.battle
  battle.result = sumUp(battle)
  BattleManager.Instance:ReportPlayModeFinish()
  if launch.Battle or launch.IsAuto then launch:PrintResult() end
  if isUnattended then return Application.Quit(0) end
  Views.closeAll("Notices")
  if battle.isAbandoned then return end
  afterLastLook(battle, function() Views.show("Result"):present(battle.result) end)
end

return Session
