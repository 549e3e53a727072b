-- Controls the flow of the game: from the title screen to a battle, then to its result and back. Also starts replays, live spectating and the battle editor.
local Account = require "App.Account"
local EditorSkills = require "App.EditorSkills"
local Keys = require "App.Keys"
local Catalog = require "App.Catalog"
local Options = require "App.Options"
local BattlePlayers = require "App.BattlePlayers"
local Text = require "Ui.Text"
local Update = require "App.Update"
local Views = require "Ui.Views"

local Session = {
  battle = nil, -- the battle that is loading or running
}

local CONNECTION = "Game"
local NEWEST_BATTLE = "0" -- sent instead of a battle uid
local CLIENT_RECORD = 0 -- record type for files that the game writes itself
local ENTRY_REPLIES = { [5002] = true, [5052] = true } -- EnterBattleRspNet, OBEnterRspNet
local EXIT_NOT_PLAYABLE = 4 -- exit code
-- Seconds between the end of a battle and the next screen. After a win, drops are collected during this time.
local END_DELAYS = { Win = 2.4, Failure = 1, Tie = 1, Show = 2 }

local SEAT_RESERVED_TIME = 10 -- seconds for which the server reserves the seat of a disconnected player
local MAX_LOGIN_TIME = 10 -- seconds to wait for the store before a battle starts without a login
local MIN_RETRY_DELAY, MAX_RETRY_DELAY = 0.25, 2 -- seconds between two reconnect attempts
local MIN_STABLE_TIME = 5 -- seconds; if a connection closes sooner than this, the reconnect counts as failed

local launch = GameMain.Instance.LaunchOptions
local isUnattended = launch.AutoFight or launch.IsHeadless and launch.Battle ~= nil

-- Runs an action after a delay, unless the current battle changes in the meantime. Used at the end of a battle, because a battle must not be destroyed during
-- its own update.
local function runLater(delay, action)
  local battle = Session.battle
  Frames:Run(function()
    coroutine.yield(delay)
    if Session.battle == battle then action() end
  end)
end

-- Runs an action after the end-of-battle delay. There is no delay if the player has given up. Collects the remaining drops first, so that the result lists
-- them.
local function runAfterEndDelay(battle, action)
  runLater(Wait.RealSeconds(END_DELAYS[battle.result.outcome] or 0), function()
    BattleManager.CollectRemainingDrops()
    action()
  end)
end

local isTitleSceneShown = false

-- Loads the title scene and starts its music, unless the scene is already shown behind the result of a battle.
local function showTitleScene()
  if isTitleSceneShown then return end
  isTitleSceneShown = true
  World.Load("Title")
  AudioManager.Instance:PlayMusic("Dusk")
end

-- Schedules the next reconnect attempt. The delay grows over time to avoid overloading the server.
local function scheduleRetry(secondsLost, retry)
  runLater(Wait.RealSeconds(math.max(MIN_RETRY_DELAY, math.min(secondsLost / 2, MAX_RETRY_DELAY))), retry)
end

-- Connects to the game server, and reconnects when the connection is lost. A running battle continues without this connection, but players cannot use items.
-- onConnected sends the request to enter the battle. It is called for each new connection until the server replies. If the player is being logged in, waits for
-- the result first, because servers with accounts need it.
local function connect(battle, onConnected)
  local host, port = GameUtil.ServerAddress:match("^(.*):(%d+)$")
  local connection = NetLinkManager.Instance:Create(CONNECTION, NetBuffer.DafultSize)
  local hasConnected, connectedSince, lostSince
  connection.NetworkStatusEvent = function(status)
    if Session.battle ~= battle or status == NetStatus.BeginConnect then return end
    local now = Clock.RealTime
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
  local function start() connection:ConnectToServer(host, tonumber(port)) end
  if not Account.isLoggingIn() then return start() end
  local latest = Clock.RealTime + MAX_LOGIN_TIME
  runLater(Wait.Until(function() return not Account.isLoggingIn() or Clock.RealTime > latest end), start)
end

-- Collects the data for the result screen in advance, because the battle may already be destroyed when the screen opens.
local function buildResult(battle)
  local statistics, roleId = BattleManager.Instance:GetStatisticsData(), Session.getRoleId()
  local result = {
    note = BattlePlayers.buildResultNote(), outcome = launch.BattleOutcome, token = battle.token, place = battle.place, drops = battle.drops, goals = {},
    job = BattlePlayers.getLocalJob(), grade = statistics:GetFinalRate(), time = statistics:GetBattleTime(),
    damage = statistics:GetHurtAmount(roleId), hits = statistics:GetAttackCount(roleId), criticals = statistics:GetCritCount(roleId),
    hitsTaken = statistics:GetBeHitCount(roleId), rebirths = statistics:GetRebornCount(roleId),
  }
  if result.outcome == "Win" then
    for _, reward in ipairs(GameApi.GetBattleRewards()) do
      local kind, id, count = unpack(reward)
      Session.addDrop(Text.get(GameApi.GetDropNameKey(kind, id) or "Item_Unknown"), count)
    end
  end
  if BattleManager.Instance:IsBattleTimeOver() and result.outcome == "Failure" then
    local depthLimit = BattleManager.Instance:GetGreedIntervalTime() * 1000 -- 0 except in endless levels
    result.place = Text.get("Result_TimeOver", result.place, Text.formatTime(depthLimit > 0 and depthLimit or GameApi.GetTimeLimitMs()))
  end
  local ranks = statistics:GetScoreRank()
  for i, limit in ipairs(GameApi.GetRankConditionThresholds(battle.levelId)) do
    local rank = ranks[i - 1]
    result.goals[i] = { kind = rank.rankType, limit = limit, value = tonumber(rank.rankValue), isMet = rank.isSuccess }
  end
  return result
end

-- Returns the role id of the local player, or 0 if there is no battle.
function Session.getRoleId()
  return GameApi.GetLocalRoleId()
end

-- Returns the portrait of a player in the current battle.
function Session.loadFace(player)
  local isLocal = tostring(player.roleId) == tostring(Session.getRoleId())
  return Catalog.loadFace(player.jobId, isLocal and Session.battle and Session.battle.token or nil)
end

-- Returns whether the current battle is a replay or is being watched live.
function Session.isSpectator()
  return Session.battle ~= nil and Session.battle.isSpectator == true
end

-- Destroys the current battle, even if it is still loading, and closes all views except notices.
function Session.leave()
  if Session.battle then
    local wasWatching = Session.battle.isLive and not Session.battle.isOver
    Session.battle = nil
    if wasWatching then BattleManager.Instance:ExitWatchBattle() end
    BattleManager.Instance:Dispose()
    NetLinkManager.Instance:Dispose(CONNECTION)
    Options.applyPostProcessing() -- the camera has its original profile again
    isTitleSceneShown = false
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

-- Leaves the current battle and checks that all required files are installed. If any are missing, starts installing them, returns false, and calls onReady when
-- done.
local function ensureReady(token, onReady)
  Session.leave()
  if Update.isPlayable() and (not Catalog.needsPatch(token) or Update.isPatchInstalled()) then return true end
  Views.show("Update"):begin(function(isFetched)
    if isFetched then onReady() else Session.showTitle() end
  end, Catalog.needsPatch(token))
  return false
end

local function beginBattle(battle)
  Session.battle, battle.drops, battle.mechanisms = battle, {}, {}
  Views.show("Loading"):begin(battle.place)
  BattleHelper.SetSyncCheckLogWriteEnable(Options.isOn "WriteSyncLog")
  BattleManager.Instance.IsAutoFight = launch.AutoFight and not battle.isSpectator
  return battle
end

-- Runs the updater to repair corrupted files. If this interrupts a battle, the battle starts again after the repair.
function Session.repair()
  local battle = Session.battle
  launch.InterruptedBattle = battle and not battle.result and battle.token or nil
  Session.leave()
  Views.show("Update"):begin(Session.showTitle)
end

-- Starts a battle. The token is the name of a battle setup, optionally followed by a hero: "Causeway:Blade".
function Session.play(token)
  if not ensureReady(token, function() Session.play(token) end) then return end
  local setup = token:match("^[^:]*")
  local battle = beginBattle { token = token, levelId = GameApi.GetSetupLevelId(setup), place = Text.find("Setup_" .. setup) or setup }
  GameApi.LoadTables(function()
    if Session.battle ~= battle then return end
    -- The server expects the format "setup:hero:version". If the token contains no hero, leave that part empty.
    local setupAndHero = token:find(":") and token or token .. ":"
    local request = setupAndHero .. ":" .. Update.getCompatibilityVersion() -- only players with the same version are matched
    connect(battle, function() BattleManager.Instance:EnterBattle(battle.levelId, request) end)
  end)
end

-- Plays a replay file. "place" is the title on the loading screen. "setup" is the name of the battle setup, or nil if it is unknown.
function Session.replay(file, place, setup)
  if not ensureReady(setup or "", function() Session.replay(file, place, setup) end) then return end
  beginBattle { place = place, isSpectator = true, failure = "Error_BadRecord" }
  BattleHelper.SetRecordPlayType(CLIENT_RECORD) -- a replay from a server changes the type
  BattleHelper.SetRecordPlayerIndex(BattleHelper.FindReplayOwnerIndex(file))
  BattleManager.Instance:PlayBattleRecord(file)
end

-- Watches the latest battle on the server.
function Session.watch()
  if not ensureReady("", Session.watch) then return end
  local battle = beginBattle { place = Text.get("Title_Watch"), isSpectator = true, isLive = true }
  GameApi.LoadTables(function()
    if Session.battle ~= battle then return end
    connect(battle, function() BattleManager.Instance:EnterWatchBattleReq(NEWEST_BATTLE, 0, Update.getCompatibilityVersion()) end)
  end)
end

-- Returns to the title screen after a replay or a spectated battle. Further calls for the same battle have no effect.
function Session.finishPlayback()
  local battle = Session.battle
  if not battle or battle.isOver then return end
  if not BattleManager.Instance:IsRecordEntrance() and Views.isVisible("Loading") then return Session.fail("Error_NothingToWatch") end
  battle.isOver = true
  Views.notify("ShowNormalTip", "Notice_ShowOver")
  runLater(Wait.RealSeconds(END_DELAYS.Show), Session.showTitle)
end

-- Leaves the current battle and prepares a battle or replay in the battle editor.
local function beginEditorBattle(isSpectator)
  Session.leave()
  Session.battle = {
    place = Text.get("Title_Editor"), isSpectator = isSpectator, failure = isSpectator and "Error_BadRecord" or nil, drops = {}, mechanisms = {},
  }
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

-- Adds a picked-up item or a reward to the list on the result screen.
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

-- Returns the text key of the actual error. This is needed because C# code reports every failure to enter a battle as "enterBattleFailed".
local function findEntryError(battle, hadReply)
  if battle.isLoading then return "Error_BattleBroken" end
  if not battle.hasReply then return "Error_NoServer" end
  -- An error after the server's first reply means that the connection was lost. An error before it means that the server rejected the request.
  return hadReply and "Error_LinkLost" or "enterBattleFailed"
end

-- Stores an icon for a special mechanic of the battle. The battle view may not be open yet, or may show another hero until the next round.
function Session.addMechanism(entityId, hash)
  local mechanism = { entityId = entityId, hash = hash }
  table.insert(Session.battle.mechanisms, mechanism)
  return mechanism
end

function Session.findMechanism(entityId, hash)
  for _, mechanism in ipairs(Session.battle.mechanisms) do
    if mechanism.entityId == entityId and mechanism.hash == hash then return mechanism end
  end
end

-- Aborts the battle and shows the reason.
function Session.fail(reason)
  local battle = Session.battle
  if not battle or battle.result or battle.isOver or InstalledFiles.HasCorruptedRequiredFile then return end -- for a damaged file, the repair starts in the next frame
  reason = battle.failure or reason
  local hadReply = battle.hasReply
  runLater(Wait.NextFrame, function()
    if reason == "enterBattleFailed" then reason = findEntryError(battle, hadReply) end
    if isUnattended then
      print(Text.get(reason))
      return Application.Quit(EXIT_NOT_PLAYABLE)
    end
    Session.leave()
    Views.show("Loading"):fail(battle.place, reason)
  end)
end

-- Called for every message from the game server with its number. Only the replies to the requests to enter or watch a battle count, because a server can also
-- send other messages, such as the reply to a login.
function Session.onEntryReply(message)
  if Session.battle and ENTRY_REPLIES[message] then Session.battle.hasReply = true end
end

-- Called when the servers are ready and the client starts loading the battle.
function Session.onLoadingStarted()
  if Session.battle then Session.battle.isLoading = true end
end

-- Called when an attempt to reconnect to the battle server has failed. Tries again, unless the connection was lost too long ago.
function Session.reconnect(lostMs)
  if lostMs / 1000 >= SEAT_RESERVED_TIME then return Session.fail("Error_LinkLost") end
  scheduleRetry(lostMs / 1000, function() BattleManager.Instance:ReconnectBattleTcp() end)
end

-- Leaves the battle after the player has given up or the tutorial has ended. Waits one frame first, so that a result that arrives later in the current frame
-- can still be shown.
function Session.exitBattle()
  local battle = Session.battle
  if not battle then return end
  if battle.isSpectator then return Session.finishPlayback() end
  battle.wasExited = true
  runLater(Wait.NextFrame, function()
    -- Training sessions have their own report instead of a result screen.
    if not battle.result or BattleManager.Instance:IsSelfTrain() then return Session.showTitle() end
    runAfterEndDelay(battle, function()
      Session.leave()
      showTitleScene()
      Views.show("Result"):present(battle.result)
    end)
  end)
end

-- Called when the server has confirmed the end of the battle. Shows the result.
function Session.finish()
  local battle = Session.battle
  battle.result = buildResult(battle)
  BattleManager.Instance:ReportPlayModeFinish()
  if launch.Battle or launch.AutoFight then launch:PrintBattleResult() end
  if isUnattended then return Application.Quit(0) end
  Views.closeAll("Notices")
  if battle.wasExited then return end
  runAfterEndDelay(battle, function() Views.show("Result"):present(battle.result) end)
end

return Session
