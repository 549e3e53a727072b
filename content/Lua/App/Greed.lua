-- Tracks greed: the points that players collect in an endless battle to get a better reward chest.
local Text = require "Ui.Text"

local TWINS, FAVOUR = 1084, 1085 -- buffs of two gifts

local Greed = {
  chestId = 0, -- entity id
  clearedDepths = 0, -- number of depths
  value = 0,
}

-- The gifts that players can choose from after each stage of an endless battle. The list greedIntervalTime1s in BattleGlobalConfig defines their effects. The
-- text keys are Buff_<name> and Buff_<name>_About.
Greed.gifts = {
  { name = "Mending", buff = 1082 }, { name = "Patience", buff = 1083 }, { name = "Twins", buff = TWINS },
  { name = "Breath", buff = 1081 }, { name = "Favour", buff = FAVOUR },
}

local DOUBLED_ITEM = 20 -- id of the item that the gift Twins doubles

-- Resets the values for a new battle.
function Greed.reset(chestId)
  Greed.chestId, Greed.clearedDepths, Greed.value = chestId, 0, 0
end

function Greed.setClearedDepths(depths)
  Greed.clearedDepths, Greed.value = depths, 0
  for depth = 1, depths do Greed.value = Greed.value + GameApi.GetGreedGainForDepth(depth) end
  BattleManager.Instance:UpdateGreedValue(Greed.value .. ":" .. Greed.getGradeLimit())
  BattleManager.Instance:UpdateNpcHud(("%d/%d:%d"):format(Greed.value, Greed.getGradeLimit(), Greed.chestId))
end

function Greed.isLastDepthCleared() return GameApi.GetGreedGainForDepth(Greed.clearedDepths + 1) == 0 end

-- Returns the highest greed value that gives the same reward chest grade as the current value.
function Greed.getGradeLimit() return GameApi.GetMaxGreedForChestGrade(GameApi.GetChestGradeForGreed(Greed.value)) end

function Greed.getChestGrade()
  local grade = GameApi.GetChestGradeForGreed(Greed.value)
  return GameApi.IsGiftChosen(FAVOUR) and GameApi.GetMaxGreedForChestGrade(grade + 1) > 0 and grade + 1 or grade
end

function Greed.getChestName() return Text.get("Endless_Chest" .. Greed.getChestGrade()) end

function Greed.describeRewards()
  local names = {}
  for i, reward in ipairs(GameApi.GetChestRewards(Greed.getChestGrade())) do
    local kind, id, count = unpack(reward)
    if GameApi.IsGiftChosen(TWINS) and id == DOUBLED_ITEM then count = count * 2 end
    names[i] = Text.get("Battle_PickUp", Text.get(GameApi.GetDropNameKey(kind, id) or "Item_Unknown"), count)
  end
  return table.concat(names, "   ")
end

-- Gives a gift to all heroes, and advances an endless battle to the next depth. The gift can be nil.
function Greed.startNextDepth(gift)
  BattleManager.Instance:EnterTheEndlessFarming(gift and gift.buff or 0)
end

return Greed
