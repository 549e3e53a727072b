-- Shows the update before the title. It works with any mix of bundles, since it uses none; so it is silent too.
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local Update = require "App.Update"
local View = require "Ui.View"
local Views = require "Ui.Views"

local UpdateView = View.define { layout = "Update", isBuiltIn = true }

local NO_CONTENT = 4 -- exit code
local MOST_REPAIRS = 3 -- in one run: something may damage every file that comes
local READING = 2.5 -- seconds

local launch = GameMain.Instance.Launch
local isUnattended = launch.IsAuto or launch.IsHeadless and launch.Battle ~= nil

local function size(kib)
  return kib < 1024 and kib .. " KB" or ("%.1f MB"):format(kib / 1024)
end

function UpdateView:open()
  self.entries = {}
end

-- Calls goOn(isReady) when the game may be played. With "needsPatch" it is not ready without the late levels.
function UpdateView:begin(goOn, needsPatch)
  self.goOn, self.needsPatch = goOn, needsPatch
  if not Update.isPlayable() and launch.RepairCount >= MOST_REPAIRS then return self:failed("Update_DamagedAgain") end
  self:attempt()
end

function UpdateView:attempt()
  self:offer {}
  self.isRepair = not Update.isPlayable()
  self:write("State", Text.get(Update.isRestoring() and "Update_Restored" or self.isRepair and "Update_Repairing" or "Update_Checking"))
  Update.run(self)
end

function UpdateView:offer(choices)
  for _, entry in ipairs(self.entries) do entry.root:Destroy() end
  self.entries, self.menu = {}, #choices > 0 and Menu.new { isSilent = true } or nil
  self:find("Bar").Active, self:find("Choice").Active = false, #choices > 0
  for i, choice in ipairs(choices) do
    self.entries[i] = self:copy("Choice/Entry")
    self.entries[i]:write("Text", Text.get(choice.text))
    self.menu:add(self.entries[i].root, choice.act)
  end
end

function UpdateView:showBar(state, share, amount)
  self:find("Bar").Active = true
  self:write("State", Text.get(state))
  self:write("Bar/Size", amount)
  self:picture("Bar/Fill").FillAmount = share
end

function UpdateView:progressed(done, total)
  if self.isOver or total == 0 then return end
  self:showBar(self.isRepair and "Update_Repairing" or "Update_Fetching", math.min(1, done / total), Text.get("Update_Size", size(done), size(total)))
end

function UpdateView:failed(reason)
  local mayPlay = Update.isPlayable() and (not self.needsPatch or Update.isPatched())
  print("Update: " .. Text.get(reason))
  if isUnattended then
    if mayPlay then return self:leave(true) end
    return Application.Quit(NO_CONTENT)
  end
  self:write("State", Text.get(reason) .. (Update.isPlayable() and "" or "\n" .. Text.get("Update_Unfinished")))
  self:offer {
    { text = "Update_Retry", act = function() self:attempt() end },
    Update.isPlayable() and { text = "Update_Skip", act = function() self:leave(mayPlay) end }
      or { text = "Update_Quit", act = function() Application.Quit() end },
  }
end

function UpdateView:finished()
  if self.needsPatch then self.isPatching = true else self:leave(true) end
end

-- The game begins anew with other files. Why it did so is left to be read.
function UpdateView:changed()
  self.isOver = true
  if self.isRepair then launch.RepairCount = launch.RepairCount + 1 end
  Frames:Run(function()
    if self.isRepair and not isUnattended then coroutine.yield(Wait.RealSeconds(READING)) end
    GameMain.Instance:RestartGameMain()
  end)
end

function UpdateView:leave(isReady)
  self.isOver = true
  Views.close("Update")
  self.goOn(isReady)
end

function UpdateView:update()
  if not self.isPatching then return end
  if Update.isPatched() then
    self.isPatching = false
    -- A patch of an earlier version leaves files to be replaced.
    if Update.isPlayable() then return self:leave(true) end
    return self:attempt()
  end
  local share, reason = Update.patchProgress()
  if share then return self:showBar("Update_Patching", share, math.floor(share * 100) .. " %") end
  self.isPatching = false
  self:failed(reason)
end

return UpdateView
