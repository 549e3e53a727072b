-- Defines the key bindings for buttons, the movement stick and menus, and the labels of the key hints.
local Keys = {}

-- The keys bound to each action. Key hints and skill buttons use only the first one.
local keysByAction = {
  up = { "W", "UpArrow" }, left = { "A", "LeftArrow" }, down = { "S", "DownArrow" }, right = { "D", "RightArrow" },
  attack = { "J" }, dodge = { "K" },
  skill1 = { "U" }, skill2 = { "I" }, skill3 = { "O" }, skill4 = { "L" },
  item = { "H" },
  choose = { "T" }, report = { "R" }, refresh = { "C" }, stop = { "X" }, -- training controls
  pause = { "Escape" }, -- the program reports this key as InputCmd.BackOrSetting
  confirm = { "Return", "KeypadEnter", "Space" },
}

local actionGroups = { move = { "up", "left", "down", "right" }, skills = { "skill1", "skill2", "skill3", "skill4" } }
local shortKeyNames = { Escape = "Esc", Return = "Enter" }

function Keys.getKey(action)
  return Key[keysByAction[action][1]]
end

-- Returns the key name for an action, such as "J" for "attack", or all key names for a group of actions, such as "skills". Returns nil if the action is
-- unknown.
function Keys.getLabel(action)
  if keysByAction[action] then return shortKeyNames[keysByAction[action][1]] or keysByAction[action][1] end
  if not actionGroups[action] then return nil end
  local labels = {}
  for i, member in ipairs(actionGroups[action]) do labels[i] = Keys.getLabel(member) end
  return table.concat(labels, " ")
end

function Keys.wasPressed(action)
  local names = keysByAction[action]
  for i = 1, #names do
    if Input.IsKeyPressed(Key[names[i]]) then return true end
  end
  return false
end

function Keys.bindStick(stick)
  for i = 1, #keysByAction.up do
    stick:AddKeys(Key[keysByAction.up[i]], Key[keysByAction.left[i]], Key[keysByAction.down[i]], Key[keysByAction.right[i]])
  end
end

-- Registers the pause key. Must be called again after each battle, because the end of a battle removes all hotkeys.
function Keys.registerPauseKey()
  InputManager.Instance:InitHotKeycode { { keyboardKey = keysByAction.pause[1], type = InputCmd.BackOrSetting } }
end

return Keys
