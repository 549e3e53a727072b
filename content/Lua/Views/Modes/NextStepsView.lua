-- Shown after each stage of an endless battle. Players either choose a gift and continue, or leave with the reward chest.
local Greed = require "App.Greed"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local NextSteps = View.define { layout = "NextSteps", isModal = true }

local VIEW_NAME = "ConfirmNextStepsView"
local MAX_GIFTS, ROW_HEIGHT = 3, 70

local function findAvailableGifts()
  local gifts = {}
  for _, gift in ipairs(Greed.gifts) do
    if not GameApi.IsGiftChosen(gift.buff) and #gifts < MAX_GIFTS then table.insert(gifts, gift) end
  end
  return gifts
end

function NextSteps:open()
  self:setText("Panel/Heading", Text.get("Endless_Passed", Greed.clearedDepths))
  self:setText("Panel/Chest/Name", Greed.getChestName())
  self:setText("Panel/Chest/Greed", Text.get("Endless_Greed", Greed.value))
  self:setText("Panel/Chest/Things", Greed.describeRewards())
  self.menu, self.gifts = Menu.new(), findAvailableGifts()
  if Greed.isLastDepthCleared() then
    self:setText("Panel/Offer", Text.get("Endless_Bottom"))
    self:find("Panel/Risk").Active = false
  else
    self:setText("Panel/Offer", Text.get(self.gifts[1] and "Endless_Offer" or "Endless_NoOffer", GameApi.GetGreedGainForDepth(Greed.clearedDepths + 1)))
    for i = 1, math.max(#self.gifts, 1) do self:addGiftEntry(self.gifts[i]) end
  end
  local panel = self:find("Panel"):Get(LayoutBox)
  panel.Size = Vec2(panel.Size.X, panel.Size.Y - (MAX_GIFTS - #self.menu.entries) * ROW_HEIGHT)
  self.menu:add(self:find("Panel/Take"), function() self:takeChest() end)
  self:fadeIn()
  self:popIn("Panel")
end

function NextSteps:addGiftEntry(gift)
  local row, key = self:addCopy("Panel/Gifts/Gift"), gift and "Buff_" .. gift.name or "Endless_Deeper"
  row:getImage("Icon").Sprite = gift and GameApi.LoadBuffIcon(gift.buff, 0) or GameApi.LoadBuffIconByName("Down")
  row:setText("Text", Text.get(key))
  row:setText("About", Text.get(key .. "_About"))
  self.menu:add(row.root, function() self:startNextDepth(gift) end)
end

function NextSteps:startNextDepth(gift)
  Views.close(VIEW_NAME)
  Greed.startNextDepth(gift)
end

function NextSteps:takeChest()
  Views.close(VIEW_NAME)
  BattleManager.Instance:ExitTheEndlessFarming()
end

function NextSteps:onAutoPlay()
  if Greed.clearedDepths == 1 then self:startNextDepth(self.gifts[1]) else self:takeChest() end
end

return NextSteps
