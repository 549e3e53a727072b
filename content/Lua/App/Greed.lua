-- The tally of an endless battle. The scripts keep it, and tell the battle by frame commands.
local Text = require "Ui.Text"

local Greed = {
  chestId = 0, -- the entity
  passed = 0, -- depths
  value = 0,
  taken = {}, -- gifts, by name
}

-- Buffs that greedIntervalTime1s of the global table makes work between two depths. Their texts are Buff_<name> and the same with _About.
Greed.gifts = {
  { name = "Mending", buff = 1082 }, { name = "Patience", buff = 1083 }, { name = "Twins", buff = 1084 },
  { name = "Breath", buff = 1081 }, { name = "Favour", buff = 1085 },
}

local DOUBLED = 20 -- the item that drops again with the twins

-- A new chest has been put down: a new battle.
function Greed.begin(chestId)
  Greed.chestId, Greed.passed, Greed.value, Greed.taken = chestId, 0, 0, {}
end

function Greed.pass(depths)
  Greed.passed, Greed.value = depths, 0
  for depth = 1, depths do Greed.value = Greed.value + Content.GetGreedForDepth(depth) end
  BattleManager.Instance:UpdateGreedValue(Greed.value .. ":" .. Greed.most())
  BattleManager.Instance:UpdateNpcHud(("%d/%d:%d"):format(Greed.value, Greed.most(), Greed.chestId))
end

function Greed.isAtBottom() return Content.GetGreedForDepth(Greed.passed + 1) == 0 end

-- The greed up to which the chest keeps its grade.
function Greed.most() return Content.GetMaxGreed(Content.GetGreedGrade(Greed.value)) end

function Greed.grade()
  local grade = Content.GetGreedGrade(Greed.value)
  return Greed.taken.Favour and Content.GetMaxGreed(grade + 1) > 0 and grade + 1 or grade
end

function Greed.chestName() return Text.get("Endless_Chest" .. Greed.grade()) end

function Greed.contents()
  local names = {}
  for i, thing in ipairs(Content.GetGreedRewards(Greed.grade())) do
    local kind, id, count = unpack(thing)
    names[i] = Text.get("Battle_PickUp", Text.get(Content.GetDropNameKey(kind, id) or "Item_Unknown"), count * (Greed.taken.Twins and id == DOUBLED and 2 or 1))
  end
  return table.concat(names, "   ")
end

-- The gift comes first, so that it works at once.
function Greed.goDeeper(gift)
  if gift then BattleManager.Instance:LuaAddBuffOrPandoraToAllHero({ gift.buff }, nil) end
  BattleManager.Instance:EnterTheEndlessFarming()
end

return Greed
