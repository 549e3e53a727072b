-- The one table of keys. Buttons, their caps, the stick, menus and every hint take theirs from here.
local Keys = {}

-- The first key of an action is the one that is shown, and the only one that works a button.
local bound = {
  up = { "W", "UpArrow" }, left = { "A", "LeftArrow" }, down = { "S", "DownArrow" }, right = { "D", "RightArrow" },
  attack = { "J" }, dodge = { "K" },
  skill1 = { "U" }, skill2 = { "I" }, skill3 = { "O" }, skill4 = { "L" },
  item = { "H" },
  choose = { "T" }, report = { "R" }, refresh = { "C" }, stop = { "X" }, -- in the training yard
  pause = { "Escape" }, -- the only key that the program hands on, as "back"
  confirm = { "Return", "KeypadEnter", "Space" },
}

local groups = { move = { "up", "left", "down", "right" }, skills = { "skill1", "skill2", "skill3", "skill4" } }
local shortNames = { Escape = "Esc", Return = "Enter" }

function Keys.code(action)
  return Key[bound[action][1]]
end

-- What stands on the key of an action, or on those of a group; nil for any other word.
function Keys.cap(action)
  if bound[action] then return shortNames[bound[action][1]] or bound[action][1] end
  if not groups[action] then return nil end
  local caps = {}
  for i, member in ipairs(groups[action]) do caps[i] = Keys.cap(member) end
  return table.concat(caps, " ")
end

function Keys.wentDown(action)
  local names = bound[action]
  for i = 1, #names do
    if Input.IsKeyPressed(Key[names[i]]) then return true end
  end
  return false
end

function Keys.workStick(stick)
  for i = 1, #bound.up do
    stick:AddKeys(Key[bound.up[i]], Key[bound.left[i]], Key[bound.down[i]], Key[bound.right[i]])
  end
end

-- The end of every battle drops the hot keys.
function Keys.install()
  InputManager.Instance:InitHotKeycode { { keyboardKey = bound.pause[1], type = InputCmd.BackOrSetting } }
end

return Keys
