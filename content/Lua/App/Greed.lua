-- Tracks the greed that the player has collected in an endless battle, and sends changes to the battle as frame commands.
local Text = require "Ui.Text"

local Greed = {
  chestId = 0, -- entity id
  clearedDepths = 0, -- number of depths
  value = 0,
  activeGifts = {}, -- [gift name] = true
}

-- Gifts are buffs that take effect between two depths; greedIntervalTime1s in BattleGlobalConfig defines what they do.
-- The text keys are Buff_<name> and Buff_<name>_About.
Greed.gifts = {
  { name = "Mending", buff = 1082 }, { name = "Patience", buff = 1083 }, { name = "Twins", buff = 1084 },
  { name = "Breath", buff = 1081 }, { name = "Favour", buff = 1085 },
}

local DOUBLED_ITEM = 20 -- id of the item that the gift Twins doubles

-- Called when a chest is created at the start of a battle.
function Greed.reset(chestId)
  Greed.chestId, Greed.clearedDepths, Greed.value, Greed.activeGifts = chestId, 0, 0, {}
end

function Greed.setClearedDepths(depths)
  Greed.clearedDepths, Greed.value = depths, 0
  for depth = 1, depths do Greed.value = Greed.value + Content.GetGreedForDepth(depth) end
  BattleManager.Instance:UpdateGreedValue(Greed.value .. ":" .. Greed.getGradeLimit())
  BattleManager.Instance:UpdateNpcHud(("%d/%d:%d"):format(Greed.value, Greed.getGradeLimit(), Greed.chestId))
end

function Greed.isLastDepthCleared() return Content.GetGreedForDepth(Greed.clearedDepths + 1) == 0 end

-- Returns the greed at which the chest reaches its next grade.
function Greed.getGradeLimit() return Content.GetMaxGreed(Content.GetGreedGrade(Greed.value)) end

function Greed.getChestGrade()
  local grade = Content.GetGreedGrade(Greed.value)
  return Greed.activeGifts.Favour and Content.GetMaxGreed(grade + 1) > 0 and grade + 1 or grade
end

function Greed.getChestName() return Text.get("Endless_Chest" .. Greed.getChestGrade()) end

function Greed.describeRewards()
  local names = {}
  for i, reward in ipairs(Content.GetGreedRewards(Greed.getChestGrade())) do
    local kind, id, count = unpack(reward)
    if Greed.activeGifts.Twins and id == DOUBLED_ITEM then count = count * 2 end
    names[i] = Text.get("Battle_PickUp", Text.get(Content.GetDropNameKey(kind, id) or "Item_Unknown"), count)
  end
  return table.concat(names, "   ")
end

-- The buff is added before the next depth starts, so that it already applies there.
function Greed.startNextDepth(gift)
  if gift then BattleManager.Instance:LuaAddBuffOrPandoraToAllHero({ gift.buff }, nil) end
  BattleManager.Instance:EnterTheEndlessFarming()
end

return Greed
