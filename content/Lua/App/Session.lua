-- The way from the title into a battle, to its result and back.
local EditorSkills = require "App.EditorSkills"
local Keys = require "App.Keys"
local Catalog = require "App.Catalog"
local Options = require "App.Options"
local BattlePlayers = require "App.BattlePlayers"
local Text = require "Ui.Text"
local Update = require "App.Update"
local Views = require "Ui.Views"

local Session = {
  battle = nil, -- the one that is entered or played
}

local CONNECTION = "Game"
local NEWEST_BATTLE = "0" -- in the place of a uid
local NO_CONTENT = 4 -- exit code
local END_DELAYS = { Win = 2.4, Failure = 1, Tie = 1, Show = 2 } -- seconds between the end and what follows; after a win the drops fly home

local SEAT_RESERVED_TIME = 10 -- seconds; so long a server waits for somebody who is away
local MIN_RETRY_DELAY, MAX_RETRY_DELAY = 0.25, 2 -- seconds between two attempts to get a link back
local MIN_STABLE_TIME = 5 -- seconds; a link that is accepted and closed again before that has not come back

local launch = GameMain.Instance.Launch
local isUnattended = launch.IsAuto or launch.IsHeadless and launch.Battle ~= nil

-- The program tells of an end in the middle of its own work, which must not be torn down under it.
local function runLater(delay, action)
  local battle = Session.battle
  Frames:Run(function()
    coroutine.yield(delay)
    if Session.battle == battle then action() end
  end)
end

-- Calls a function after the pause in which the end of the battle is seen. A battle that was given up has no such pause.
local function runAfterEndDelay(battle, action)
  runLater(Wait.RealSeconds(END_DELAYS[battle.result.outcome] or 0), action)
end

local function showTitleScene()
  World.Load("Title")
  AudioManager.Instance:PlayMusic("Dusk")
end

-- A link has been lost for so many seconds, and is tried again. Every client may be doing so: the pauses grow.
local function scheduleRetry(secondsLost, retry)
  runLater(Wait.RealSeconds(math.max(MIN_RETRY_DELAY, math.min(secondsLost / 2, MAX_RETRY_DELAY))), retry)
end

-- What is sent before the link says Connected vanishes. A battle that has not been answered is asked for again, for as long as a seat is kept.
-- One that has goes on without the link, but its items need it, however late it comes back.
local function connect(battle, onConnected)
  local host, port = GameUtil.ServerAddress:match("^(.*):(%d+)$")
  local connection = NetLinkManager.Instance:Create(CONNECTION, NetBuffer.DafultSize)
  local hasConnected, connectedSince, lostSince
  connection.NetworkStatusEvent = function(status)
    if Session.battle ~= battle or status == NetStatus.BeginConnect then return end
    local now = Clock.RealNow
    if status == NetStatus.Connected then
      hasConnected, connectedSince = true, now
      if not battle.hasReply then onConnected() end
      return
    end
    if not hasConnected then return Session.fail("Error_NoServer") end
    if not lostSince or connectedSince and now - connectedSince > MIN_STABLE_TIME then lostSince = now end
    connectedSince = nil
    if not battle.hasReply and now - lostSince >= SEAT_RESERVED_TIME then return Session.fail("Error_LinkLost") end
    scheduleRetry(now - lostSince, function() connection:ReConnectToServer() end)
  end
  connection:ConnectToServer(host, tonumber(port))
end

-- All that the result shows, in plain tables: the battle may be gone by then.
local function buildResult(battle)
  local statistics, roleId = BattleManager.Instance:GetStatisticsData(), Session.getRoleId()
  local result = {
    note = BattlePlayers.buildResultNote(), outcome = launch.Outcome, token = battle.token, place = battle.place, drops = battle.drops, goals = {},
    job = BattlePlayers.getLocalJob(), grade = statistics:GetFinalRate(), time = statistics:GetBattleTime(),
    damage = statistics:GetHurtAmount(roleId), hits = statistics:GetAttackCount(roleId), criticals = statistics:GetCritCount(roleId),
    hitsTaken = statistics:GetBeHitCount(roleId), rebirths = statistics:GetRebornCount(roleId),
  }
  -- To the server a conference always ends as a win.
  local conference = BattleManager.Instance:GetDragonConferenceResult()
  if conference and conference[0] == 0 and result.outcome == "Win" then result.outcome = "Failure" end
  if BattleManager.Instance:IsBattleTimeOver() and result.outcome == "Failure" then
    result.place = Text.get("Result_TimeOver", result.place, Text.formatTime(Content.GetTimeLimit()))
  end
  local ranks = statistics:GetScoreRank()
  for i, limit in ipairs(Content.GetRankGoals(battle.levelId)) do
    local rank = ranks[i - 1]
    result.goals[i] = { kind = rank.rankType, limit = limit, value = tonumber(rank.rankValue), isMet = rank.isSuccess }
  end
  return result
end

-- The player's own role; 0 without a battle.
function Session.getRoleId()
  return Content.GetLocalRoleId()
end

-- The battle is replayed or watched: the player has no hand in it.
function Session.isSpectator()
  return Session.battle ~= nil and Session.battle.isSpectator == true
end

-- Takes away the battle, however far it has come, and all views but the notices.
function Session.leave()
  if Session.battle then
    local wasWatching = Session.battle.isLive and not Session.battle.isOver
    Session.battle = nil
    if wasWatching then BattleManager.Instance:ExitWatchBattle() end
    BattleManager.Instance:Dispose()
    NetLinkManager.Instance:Dispose(CONNECTION)
  end
  GameUtil.BATTLE_EDITOR = false
  Views.closeAll("Notices")
  Views.notify("BattleLeft")
  Keys.registerPauseKey()
end

function Session.showTitle()
  Session.leave()
  showTitleScene()
  Views.show("Title")
end

-- With files missing or of two versions, a battle would go otherwise than on the server. They are fetched first, and then it is tried again.
local function ensureReady(token, onReady)
  Session.leave()
  if Update.isPlayable() and (not Catalog.needsPatch(token) or Update.isPatchInstalled()) then return true end
  Views.show("Update"):begin(function(isFetched)
    if isFetched then onReady() else Session.showTitle() end
  end, Catalog.needsPatch(token))
  return false
end

local function beginBattle(battle)
  Session.battle, battle.drops = battle, {}
  Views.show("Loading"):begin(battle.place)
  BattleHelper.SetSyncCheckLogWriteEnable(Options.isOn "WriteSyncLog")
  BattleManager.Instance.IsAutoFight = launch.IsAuto and not battle.isSpectator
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
  if not ensureReady(token, function() Session.play(token) end) then return end
  local setup = token:match("^[^:]*")
  local battle = beginBattle { token = token, levelId = Content.GetLevelOfSetup(setup), place = Text.find("Setup_" .. setup) or setup }
  Content.LoadTables(function()
    if Session.battle ~= battle then return end
    -- The server lets only equal versions play together.
    local setupAndHero = token:find(":") and token or token .. ":"
    local request = setupAndHero .. ":" .. Update.getCompatibilityVersion()
    connect(battle, function() BattleManager.Instance:EnterBattle(battle.levelId, request) end)
  end)
end

-- Plays a file of the record folder. The set-up is nil for a level that the title does not offer.
function Session.replay(file, place, setup)
  if not ensureReady(setup or "", function() Session.replay(file, place, setup) end) then return end
  beginBattle { place = place, isSpectator = true, failure = "Error_BadRecord" }
  BattleHelper.SetRecordPlayerIndex(BattleHelper.FindRecordingPlayerIndex(file))
  BattleManager.Instance:PlayBattleRecord(file)
end

-- Looks on at the server's newest battle.
function Session.watch()
  if not ensureReady("", Session.watch) then return end
  local battle = beginBattle { place = Text.get("Title_Watch"), isSpectator = true, isLive = true }
  connect(battle, function() BattleManager.Instance:EnterWatchBattleReq(NEWEST_BATTLE, 0, "") end)
end

-- What was replayed or watched is over. The program may say so in every frame from then on.
function Session.finishPlayback()
  local battle = Session.battle
  if not battle or battle.isOver then return end
  if not BattleManager.Instance:IsRecordEntrance() and Views.isVisible("Loading") then return Session.fail("Error_NothingToWatch") end
  battle.isOver = true
  Views.notify("ShowNormalTip", "Notice_ShowOver")
  runLater(Wait.RealSeconds(END_DELAYS.Show), Session.showTitle)
end

-- Clears the way for a battle of the editor, or for its record. Such a battle never ends by itself.
local function beginEditorBattle(isSpectator)
  Session.leave()
  Session.battle = { place = Text.get("Title_Editor"), isSpectator = isSpectator, failure = isSpectator and "Error_BadRecord" or nil, drops = {} }
  GameUtil.BATTLE_EDITOR = true
  Views.show("Loading"):begin(Session.battle.place)
end

function Session.prepareEditorReplay()
  beginEditorBattle(true)
end

function Session.replayInEditor(file)
  beginEditorBattle(true)
  BattleManager.Instance:PlayBattleRecord(file)
end

function Session.openEditor()
  beginEditorBattle(false)
  EditorSkills.writeDefaults()
  BattleManager.Instance:EnterTestBattle()
end

-- Notes a pick-up for the result.
function Session.addDrop(name, count)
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
local function findEntryError(battle, hadReply)
  if battle.isLoading then return "Error_BattleBroken" end
  if not battle.hasReply then return "Error_NoServer" end
  -- A refusal is an answer too, but it is noted only after it has failed the entry.
  return hadReply and "Error_LinkLost" or "enterBattleFailed"
end

-- The battle cannot be entered or played on.
function Session.fail(reason)
  local battle = Session.battle
  if not battle or battle.result or battle.isOver or InstalledFiles.IsDamaged then return end -- a repair comes in the next frame
  reason = battle.failure or reason
  local hadReply = battle.hasReply
  runLater(Wait.NextFrame, function()
    if reason == "enterBattleFailed" then reason = findEntryError(battle, hadReply) end
    if isUnattended then
      print(Text.get(reason))
      return Application.Quit(NO_CONTENT)
    end
    Session.leave()
    Views.show("Loading"):fail(battle.place, reason)
  end)
end

-- The game server has answered: the battle has its place.
function Session.onEntryReply()
  if Session.battle then Session.battle.hasReply = true end
end

-- The servers have done their part of the entry.
function Session.onLoadingStarted()
  if Session.battle then Session.battle.isLoading = true end
end

-- The battle's own link has been lost for so many ms, and the program's attempt to get it back has failed.
function Session.reconnect(lostMs)
  if lostMs / 1000 >= SEAT_RESERVED_TIME then return Session.fail("Error_LinkLost") end
  scheduleRetry(lostMs / 1000, function() BattleManager.Instance:ReconnectBattleTcp() end)
end

-- Leaves a battle that was given up, or a lesson that is over. If the battle has a result, that arrives later in this same frame.
function Session.exitBattle()
  local battle = Session.battle
  if not battle then return end
  if battle.isSpectator then return Session.finishPlayback() end
  battle.wasExited = true
  runLater(Wait.NextFrame, function()
    -- A training has shown its own report.
    if not battle.result or BattleManager.Instance:IsSelfTrain() then return Session.showTitle() end
    runAfterEndDelay(battle, function()
      Session.leave()
      showTitleScene()
      Views.show("Result"):present(battle.result)
    end)
  end)
end

-- The server has answered the end of the battle.
function Session.finish()
  local battle = Session.battle
  battle.result = buildResult(battle)
  BattleManager.Instance:ReportPlayModeFinish()
  if launch.Battle or launch.IsAuto then launch:PrintResult() end
  if isUnattended then return Application.Quit(0) end
  Views.closeAll("Notices")
  if battle.wasExited then return end
  runAfterEndDelay(battle, function() Views.show("Result"):present(battle.result) end)
end

return Session
