-- Entries of which one is chosen, worked by keys and by pointer alike. The keys go to the "menu" of the front view that has one.
local Keys = require "App.Keys"

local Menu = {}
Menu.__index = Menu

local function click(menu)
  if not menu.isSilent then AudioManager.Instance:Play2DSound("Click", 1, false) end
end

local function act(menu, action, ...)
  if not action then return end
  click(menu)
  action(...)
end

-- A key does no more than a pointer could: nothing in a view that has only just come.
local function actByKey(menu, entry, action, ...)
  if Ui.IsReadyForInput(entry.object) then act(menu, action, ...) end
end

function Menu.new(options)
  return setmetatable({ entries = {}, chosen = 1, isSilent = options and options.isSilent }, Menu)
end

-- "press" is called for a click or the confirming key, "turn" with -1 or 1 for left and right.
function Menu:add(object, press, turn)
  local index = #self.entries + 1
  self.entries[index] = { object = object, light = object:Find("Chosen"), press = press, turn = turn }
  local touch = object:Get(PointerEvents)
  touch.Click:Add(function()
    self:choose(index)
    act(self, press)
  end)
  -- A pointer that rests where a menu opens does not choose.
  touch.Enter:Add(function(pointer)
    if pointer.Delta.Length > 0 then self:choose(index) end
  end)
  self:choose(self.chosen)
end

-- An entry with the arrows "Less" and "More".
function Menu:addChooser(object, turn)
  self:add(object, function() turn(1) end, turn)
  object:Find("Less"):Get(PointerEvents).Click:Add(function() act(self, turn, -1) end)
  object:Find("More"):Get(PointerEvents).Click:Add(function() act(self, turn, 1) end)
end

function Menu:choose(index)
  self.chosen = index
  for i, entry in ipairs(self.entries) do
    if entry.light then entry.light.Active = i == index end
  end
end

-- The neighbour of a place in a ring of so many, counted from 1.
function Menu.step(index, way, count)
  return (index - 1 + way) % count + 1
end

function Menu:move(way)
  if #self.entries < 2 then return end
  click(self)
  self:choose(Menu.step(self.chosen, way, #self.entries))
end

function Menu:readKeys()
  Ui.FocusedControl = nil -- or a control that was clicked would act on the same keys
  local entry = self.entries[self.chosen]
  local across = Keys.wentDown("left") and -1 or Keys.wentDown("right") and 1
  if Keys.wentDown("confirm") then
    actByKey(self, entry, entry.press)
  elseif Keys.wentDown("up") then
    self:move(-1)
  elseif Keys.wentDown("down") then
    self:move(1)
  elseif across and entry.turn then
    actByKey(self, entry, entry.turn, across)
  elseif across and self.isRow then
    self:move(across)
  end
end

return Menu
