-- Provides information about the players of the current battle.
local Text = require "Ui.Text"
local json = require "cjson"

local BattlePlayers = {}

local function toTable(players)
  local list = {}
  for i = 1, players and players.Count or 0 do list[i] = players[i - 1] end
  return list
end

local function findLocalPlayer(players)
  local role = tostring(GameApi.GetLocalRoleId())
  for _, player in ipairs(players) do
    if tostring(player.roleId) == role then return player end
  end
end

-- Returns all players of a 3v3 battle or tavern brawl, including players who are defeated or waiting for their round. Returns an empty table in other modes.
local function getTeamPlayers() return toTable(BattleManager.Instance:GetBattleView3v3PlayersInfo()) end

local function getRoomPlayers() return toTable(BattleManager.Instance:GetBattleViewPlayersInfo()) end

function BattlePlayers.hasRounds() return BattleManager.Instance:Is3v3Level() or BattleManager.Instance:IsTavrenPVPLevel() end

-- Returns the local player's team and the opposing team of a PvP battle.
function BattlePlayers.getTeams()
  if not BattlePlayers.hasRounds() then
    local players = getRoomPlayers()
    return { players[1] }, { players[2] }
  end
  local players, allies, opponents = getTeamPlayers(), {}, {}
  local localPlayer = findLocalPlayer(players)
  local isRed = not localPlayer or localPlayer.isRedSide
  for _, player in ipairs(players) do table.insert(player.isRedSide == isRed and allies or opponents, player) end
  return allies, opponents
end

-- Returns the players who are currently fighting on the local player's side, with the local player first.
function BattlePlayers.getAllies()
  return GameApi.IsPvp() and { BattlePlayers.getTeams()[1] } or getRoomPlayers()
end

function BattlePlayers.getLocalJob()
  local localPlayer = findLocalPlayer(getTeamPlayers())
  return localPlayer and localPlayer.jobId or BattleManager.Instance:GetMainActorJobId()
end

local function formatLocalScores(results)
  for _, result in ipairs(results) do
    if result.m_iRoleId == tonumber(GameApi.GetLocalRoleId()) then
      return Text.get("Versus_Scores", result.m_iKillScore, result.m_iGetBuffScore, result.m_iMaxHurtScore)
    end
  end
end

local function formatWinners(cards)
  local names = {}
  for i, card in ipairs(cards) do names[i] = Label.EscapeTags(card.name) end
  return Text.get("Versus_Winners", table.concat(names, ", "))
end

-- Returns a summary for the result screen of a PvP battle, or nil in other battles.
function BattlePlayers.buildResultNote()
  if not GameApi.IsPvp() then return nil end
  local manager = BattleManager.Instance
  if manager:Is3v3Level() then return formatLocalScores(json.decode(manager:Get3v3BattleResult())) end
  local cards = manager:GetTavrenBattleResult()
  return cards and GameMain.Instance.LaunchOptions.BattleOutcome ~= "Tie" and formatWinners(json.decode(cards)) or ""
end

return BattlePlayers
