-- Shows the progress of the update. Must not use asset bundles, because they may be incomplete.
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local Update = require "App.Update"
local View = require "Ui.View"
local Views = require "Ui.Views"

local UpdateView = View.define { layout = "Update", isBuiltIn = true }

local EXIT_NOT_PLAYABLE = 4 -- exit code
local MAX_REPAIRS = 3 -- per run; prevents an endless loop if another program keeps damaging files
local READING_TIME = 2.5 -- seconds to read the message

local launch = GameMain.Instance.LaunchOptions
local isUnattended = launch.AutoFight or launch.IsHeadless and launch.Battle ~= nil

local function formatSize(kib)
  return kib < 1024 and kib .. " KB" or ("%.1f MB"):format(kib / 1024)
end

function UpdateView:open()
  self.entries = {}
end

-- Starts the update and calls onReady(isReady) when it finishes. If needsPatch is set, also waits until the levels in the patch are available.
function UpdateView:begin(onReady, needsPatch)
  self.onReady, self.needsPatch = onReady, needsPatch
  if not Update.isPlayable() and launch.RepairRestartCount >= MAX_REPAIRS then return self:onFailed("Update_DamagedAgain") end
  self:start()
end

function UpdateView:start()
  self:showChoices {}
  self.isRepair = not Update.isPlayable()
  self:setText("State", Text.get(Update.mustRestore() and "Update_Restored" or self.isRepair and "Update_Repairing" or "Update_Checking"))
  Update.run(self)
end

function UpdateView:showChoices(choices)
  for _, entry in ipairs(self.entries) do entry.root:Destroy() end
  self.entries, self.menu = {}, #choices > 0 and Menu.new { isSilent = true } or nil
  self:find("Bar").Active, self:find("Choice").Active = false, #choices > 0
  for i, choice in ipairs(choices) do
    self.entries[i] = self:addCopy("Choice/Entry")
    self.entries[i]:setText("Text", Text.get(choice.text))
    self.menu:add(self.entries[i].root, choice.action)
  end
end

function UpdateView:showBar(state, progress, amount)
  self:find("Bar").Active = true
  self:setText("State", Text.insertKeyNames(Text.get(state)))
  self:setText("Bar/Size", amount)
  self:getImage("Bar/Fill").FillAmount = progress
end

function UpdateView:onProgress(done, total)
  if self.isOver or total == 0 then return end
  local amount = Text.get("Update_Size", formatSize(done), formatSize(total))
  self:showBar(self.isRepair and "Update_Repairing" or "Update_Fetching", math.min(1, done / total), amount)
end

function UpdateView:onFailed(reason)
  local canPlay = Update.isPlayable() and (not self.needsPatch or Update.isPatchInstalled())
  print("Update: " .. Text.get(reason))
  if isUnattended then
    if canPlay then return self:finish(true) end
    return Application.Quit(EXIT_NOT_PLAYABLE)
  end
  self:setText("State", Text.get(reason) .. (Update.isPlayable() and "" or "\n" .. Text.get("Update_Unfinished")))
  self:showChoices {
    { text = "Update_Retry", action = function() self:start() end },
    Update.isPlayable() and { text = "Update_Skip", action = function() self:finish(canPlay) end }
      or { text = "Update_Quit", action = function() Application.Quit() end },
  }
end

function UpdateView:onFinished()
  if self.needsPatch then self.isPatching = true else self:finish(true) end
end

-- Restarts the game to load the new files.
function UpdateView:onRestartRequired()
  self.isOver = true
  if self.isRepair then launch.RepairRestartCount = launch.RepairRestartCount + 1 end
  Frames:Run(function()
    if self.isRepair and not isUnattended then coroutine.yield(Wait.RealSeconds(READING_TIME)) end
    GameMain.Instance:RestartGameMain()
  end)
end

function UpdateView:finish(isReady)
  self.isOver = true
  Views.close("Update")
  self.onReady(isReady)
end

function UpdateView:update()
  if not self.isPatching then return end
  if Update.isPatchInstalled() then
    self.isPatching = false
    if Update.isPlayable() then return self:finish(true) end
    return self:start() -- the patch contained outdated files, so run the update again to replace them
  end
  local progress, reason = Update.getPatchProgress()
  if progress then return self:showBar("Update_Patching", progress, math.floor(progress * 100) .. " %") end
  self.isPatching = false
  self:onFailed(reason)
end

-- Stops waiting for the patch. The download continues in the background.
function UpdateView:back()
  if self.isPatching then self:finish(false) end
end

return UpdateView
