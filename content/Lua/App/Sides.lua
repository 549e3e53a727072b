-- Who is on which side of a battle. Players are the program's records, as the battle describes them now.
local Text = require "Ui.Text"
local json = require "cjson"

local Sides = {}

local function listed(players)
  local list = {}
  for i = 1, players and players.Count or 0 do list[i] = players[i - 1] end
  return list
end

local function findOwn(players)
  local role = tostring(Content.GetLocalRoleId())
  for _, player in ipairs(players) do
    if tostring(player.roleId) == role then return player end
  end
end

-- All six of a team battle, those who fight first and those who are out last; nobody in other battles.
local function teams() return listed(BattleManager.Instance:GetBattleView3v3PlayersInfo()) end

local function inRoom() return listed(BattleManager.Instance:GetBattleViewPlayersInfo()) end

function Sides.hasRounds() return BattleManager.Instance:Is3v3Level() or BattleManager.Instance:IsTavrenPVPLevel() end

-- The players of the own side and of the other, where players fight each other.
function Sides.split()
  if not Sides.hasRounds() then
    local two = inRoom()
    return { two[1] }, { two[2] }
  end
  local players, ours, theirs = teams(), {}, {}
  local own = findOwn(players)
  local isRed = not own or own.isRedSide
  for _, player in ipairs(players) do table.insert(player.isRedSide == isRed and ours or theirs, player) end
  return ours, theirs
end

-- Those who fight for the own side now, the own player first.
function Sides.friends()
  return Content.IsPvp() and { Sides.split()[1] } or inRoom()
end

function Sides.ownJob()
  local own = findOwn(teams())
  return own and own.jobId or BattleManager.Instance:GetMainActorJobId()
end

local function ownScores(results)
  for _, result in ipairs(results) do
    if result.m_iRoleId == tonumber(Content.GetLocalRoleId()) then
      return Text.get("Versus_Scores", result.m_iKillScore, result.m_iGetBuffScore, result.m_iMaxHurtScore)
    end
  end
end

local function winners(cards)
  local names = {}
  for i, card in ipairs(cards) do names[i] = card.name end
  return Text.get("Versus_Winners", table.concat(names, ", "))
end

-- A line for the result of a battle between players; nil for other battles.
function Sides.sumUp()
  if not Content.IsPvp() then return nil end
  local manager = BattleManager.Instance
  if manager:Is3v3Level() then return ownScores(json.decode(manager:Get3v3BattleResult())) end
  local cards = manager:GetTavrenBattleResult()
  return cards and GameMain.Instance.Launch.Outcome ~= "Tie" and winners(json.decode(cards)) or ""
end

return Sides
