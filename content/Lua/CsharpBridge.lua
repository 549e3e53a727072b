-- What the program tells the scripts and asks of them; GameLuaBridge has the list.
local texts = require "Language.English"

local Bridge = { isInScene = false }

function Bridge.EnterBattleScene(levelId, sceneId)
  Bridge.isInScene = true
end

function Bridge.GetLanguage(key)
  return texts[key]
end

local function yes() return true end

Bridge.PostProcessEnabled = yes
Bridge.HighPostEnabled = yes
Bridge.SceneEffectEnabled = yes
Bridge.SceneFogEnabled = yes
Bridge.BattleEquipEffEnabled = yes
Bridge.BattleFashionEffEnabled = yes

-- No view is scripted yet, so everything else goes unheard.
local function ignore() end

return setmetatable(Bridge, { __index = function() return ignore end })
