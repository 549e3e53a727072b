-- Looks up localized strings and formats numbers for display.
local Keys = require "App.Keys"

local languageTables = { require "Language.English", require "Language.EnglishViews", (require "Language.EnglishModes") }

local Text = {}

-- Returns the text for a key, or nil if there is none.
function Text.find(key)
  return languageTables[1][key] or languageTables[2][key] or languageTables[3][key]
end

-- Returns the localized text for a key, formatted with the given arguments. If the key is unknown, the key itself is used as the text.
function Text.get(key, ...)
  local text = Text.find(key) or key
  return select("#", ...) > 0 and text:format(...) or text
end

-- Replaces action names in braces, such as {attack}, with the names of their keys. Any other text in braces is left unchanged, because it may be part of a
-- player's name.
function Text.insertKeyNames(text)
  return (text:gsub("{(%w+)}", function(action)
    local label = Keys.getLabel(action)
    return label and "<color=gold>" .. label .. "</color>"
  end))
end

-- Formats a number with separators: 12,345
function Text.formatNumber(value)
  local digits = tostring(value):reverse():gsub("(%d%d%d)", "%1,")
  return (digits:reverse():gsub("^,", ""))
end

-- Formats a time as minutes and seconds, for example "02:05".
function Text.formatTime(ms)
  local seconds = math.floor(ms / 1000)
  return ("%02d:%02d"):format(math.floor(seconds / 60), seconds % 60)
end

return Text
