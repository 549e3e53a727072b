-- A menu that supports keyboard and pointer input. Keyboard input goes to the topmost view that has a "menu" field.
local Keys = require "App.Keys"

local Menu = {}
Menu.__index = Menu

local function playClick(menu)
  if not menu.isSilent then AudioManager.Instance:Play2DSound("Click", 1, false) end
end

local function runAction(menu, action, ...)
  if not action then return end
  playClick(menu)
  action(...)
end

-- Runs the action of a menu entry after a key press. Ignores key presses immediately after the view has opened.
local function runKeyAction(menu, entry, action, ...)
  if Ui.IsReadyForInput(entry.object) then runAction(menu, action, ...) end
end

function Menu.new(options)
  return setmetatable({ entries = {}, selectedIndex = 1, isSilent = options and options.isSilent }, Menu)
end

-- Adds an entry. A click or the confirm key calls onPress. The left key calls onChange(-1), and the right key calls onChange(1).
function Menu:add(object, onPress, onChange)
  local index = #self.entries + 1
  self.entries[index] = { object = object, highlight = object:Find("Chosen"), onPress = onPress, onChange = onChange }
  local pointerEvents = object:Get(PointerEvents)
  pointerEvents.Click:Add(function()
    self:select(index)
    runAction(self, onPress)
  end)
  -- Ignore the pointer if it has not moved, so that a menu that opens under the pointer keeps its selection.
  pointerEvents.Enter:Add(function(pointer)
    if pointer.Delta.Length > 0 then self:select(index) end
  end)
  self:select(self.selectedIndex)
end

-- Adds an entry that lets the player switch between values with the left and right keys, or with its arrow buttons "Less" and "More".
function Menu:addSelector(object, onChange)
  self:add(object, function() onChange(1) end, onChange)
  object:Find("Less"):Get(PointerEvents).Click:Add(function() runAction(self, onChange, -1) end)
  object:Find("More"):Get(PointerEvents).Click:Add(function() runAction(self, onChange, 1) end)
end

function Menu:select(index)
  self.selectedIndex = index
  for i, entry in ipairs(self.entries) do
    if entry.highlight then entry.highlight.Active = i == index end
  end
end

-- Returns the index after moving one step in a direction. Wraps around at both ends.
function Menu.wrapIndex(index, direction, count)
  return (index - 1 + direction) % count + 1
end

function Menu:move(direction)
  if #self.entries < 2 then return end
  playClick(self)
  self:select(Menu.wrapIndex(self.selectedIndex, direction, #self.entries))
end

function Menu:handleKeys()
  if Ui.IsTyping then return end
  Ui.FocusedControl = nil -- otherwise a clicked control would also react to the same keys
  local entry = self.entries[self.selectedIndex]
  local horizontal = Keys.wasPressed("left") and -1 or Keys.wasPressed("right") and 1
  if Keys.wasPressed("confirm") then
    runKeyAction(self, entry, entry.onPress)
  elseif Keys.wasPressed("up") then
    self:move(-1)
  elseif Keys.wasPressed("down") then
    self:move(1)
  elseif horizontal and entry.onChange then
    runKeyAction(self, entry, entry.onChange, horizontal)
  elseif horizontal and self.isHorizontal then
    self:move(horizontal)
  end
end

return Menu
