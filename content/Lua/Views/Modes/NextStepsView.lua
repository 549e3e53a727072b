-- Asks after each depth of the endless battle: deeper, with a gift, or out with the chest.
local Greed = require "App.Greed"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local NextSteps = View.define { layout = "NextSteps", isModal = true }

local NAME = "ConfirmNextStepsView"
local OFFERED, ROW_HEIGHT = 3, 70

local function offeredGifts()
  local gifts = {}
  for _, gift in ipairs(Greed.gifts) do
    if not Greed.taken[gift.name] and #gifts < OFFERED then table.insert(gifts, gift) end
  end
  return gifts
end

function NextSteps:open()
  self:write("Panel/Heading", Text.get("Endless_Passed", Greed.passed))
  self:write("Panel/Chest/Name", Greed.chestName())
  self:write("Panel/Chest/Greed", Text.get("Endless_Greed", Greed.value))
  self:write("Panel/Chest/Things", Greed.contents())
  self.menu, self.gifts = Menu.new(), offeredGifts()
  if Greed.isAtBottom() then
    self:write("Panel/Offer", Text.get("Endless_Bottom"))
    self:find("Panel/Risk").Active = false
  else
    self:write("Panel/Offer", Text.get(self.gifts[1] and "Endless_Offer" or "Endless_NoOffer", Content.GetGreedForDepth(Greed.passed + 1)))
    for i = 1, math.max(#self.gifts, 1) do self:addWayOn(self.gifts[i]) end
  end
  local panel = self:find("Panel"):Get(LayoutBox)
  panel.Size = Vec2(panel.Size.X, panel.Size.Y - (OFFERED - #self.menu.entries) * ROW_HEIGHT)
  self.menu:add(self:find("Panel/Take"), function() self:take() end)
  self:fadeIn()
  self:pop("Panel")
end

function NextSteps:addWayOn(gift)
  local row, key = self:copy("Panel/Gifts/Gift"), gift and "Buff_" .. gift.name or "Endless_Deeper"
  row:picture("Icon").Sprite = gift and Content.LoadBuffIcon(gift.buff, 0) or Content.LoadMechanismIcon("Down")
  row:write("Text", Text.get(key))
  row:write("About", Text.get(key .. "_About"))
  self.menu:add(row.root, function() self:goDeeper(gift) end)
end

function NextSteps:goDeeper(gift)
  Views.close(NAME)
  Greed.goDeeper(gift)
end

function NextSteps:take()
  Views.close(NAME)
  BattleManager.Instance:ExitTheEndlessFarming()
end

function NextSteps:answer()
  if Greed.passed == 1 then self:goDeeper(self.gifts[1]) else self:take() end
end

return NextSteps
