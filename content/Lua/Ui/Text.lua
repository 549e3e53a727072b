-- Words and numbers as the player reads them.
local Keys = require "App.Keys"

local languageTables = { require "Language.English", require "Language.EnglishViews", (require "Language.EnglishModes") }

local Text = {}

-- The text of a key, or nil.
function Text.find(key)
  return languageTables[1][key] or languageTables[2][key] or languageTables[3][key]
end

-- The text of a key, with the values in the places of its %s. What is no key is a text already.
function Text.get(key, ...)
  local text = Text.find(key) or key
  return select("#", ...) > 0 and text:format(...) or text
end

-- Writes the key of an action in the place of each {action}. Other braces stay: they may be part of a player's name.
function Text.insertKeyNames(text)
  return (text:gsub("{(%w+)}", function(action)
    local label = Keys.getLabel(action)
    return label and "<color=gold>" .. label .. "</color>"
  end))
end

-- 12,345
function Text.formatNumber(value)
  local digits = tostring(value):reverse():gsub("(%d%d%d)", "%1,")
  return (digits:reverse():gsub("^,", ""))
end

-- 02:05
function Text.formatTime(ms)
  local seconds = math.floor(ms / 1000)
  return ("%02d:%02d"):format(math.floor(seconds / 60), seconds % 60)
end

return Text
