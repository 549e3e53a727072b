-- The views that are open: makes them from their layouts, keeps them in order, and hands them time, keys and news.
local Text = require "Ui.Text"

local Views = {}

local MOST_FAILURES = 3

local names, kinds = {}, {} -- from back to front; by name
local open = {}

local function makeLayout(kind)
  local load = kind.isBuiltIn and GameUtil.LoadInternalAsset or Content.Load
  local layout = load("UI/View/" .. kind.layout, Prefab) or error("There is no layout " .. kind.layout)
  local root = layout:Instantiate(UIRoot.Instance.Trans)
  for _, label in ipairs(root:GetAll(Label, true, true)) do
    local key = label.Text:match("^@(.+)")
    if key then label.Text = Text.get(key) end
  end
  return root
end

-- All lie before what the program itself has put on the canvas so far.
local function sort()
  for _, name in ipairs(names) do
    if open[name] then open[name].root:SetParent(UIRoot.Instance.Trans) end
  end
end

-- The front view that has a member of this name.
local function frontWith(member)
  for i = #names, 1, -1 do
    local view = open[names[i]]
    if view and view.isShown and view[member] then return view end
  end
end

local function tell(view, event, ...)
  local handler = view.on and view.on[event]
  if handler then handler(view, ...) end
  for i = 1, #view.parts do tell(view.parts[i], event, ...) end
end

-- An error ends the update of all views, so the one that keeps failing is left out. Only a call that returns sets the count back.
local function update(view)
  local failures = view.failures or 0
  if view.update and failures < MOST_FAILURES then
    view.failures = failures + 1
    view:update()
    view.failures = 0
  end
  for i = 1, #view.parts do update(view.parts[i]) end
end

function Views.register(name, kind)
  names[#names + 1], kinds[name] = name, kind
end

function Views.show(name)
  local kind = kinds[name] or error("There is no view " .. tostring(name), 2)
  if not open[name] then open[name] = kind:over(makeLayout(kind)) end
  Views.setShown(name, true)
  sort()
  return open[name]
end

-- Lets an open view be seen or not. It hears its news either way.
function Views.setShown(name, isShown)
  local view = open[name]
  if view then view.isShown, view.root.Active = isShown, isShown end
end

function Views.isShown(name)
  return open[name] ~= nil and open[name].isShown
end

-- Whether a view is shown that "isModal": its keys are not meant for the battle behind it.
function Views.isModal()
  return frontWith("isModal") ~= nil
end

-- Only a view that "isKept" outlives being hidden.
function Views.hide(name)
  if open[name] and open[name].isKept then Views.setShown(name, false) else Views.close(name) end
end

function Views.close(name)
  local view = open[name]
  if not view then return end
  open[name] = nil
  if view.close then view:close() end
  view.root.Active = false
  view.root.Name = "Closed" -- it lasts to the end of the frame, and must not be found in place of the next of its kind
  GameUtil.DestroyUIObj(view.root, true)
end

function Views.closeAll(spared)
  for _, name in ipairs(names) do
    if name ~= spared then Views.close(name) end
  end
end

function Views.setUsable(name, isUsable)
  if open[name] then open[name].root:GetOrAdd(UiGroup).Interactable = isUsable end
end

function Views.eachShown(action)
  for i = 1, #names do
    local view = open[names[i]]
    if view and view.isShown then action(view) end
  end
end

-- Calls the handler on[event] of every open view and part that has one.
function Views.tell(event, ...)
  for i = 1, #names do
    local view = open[names[i]]
    if view then tell(view, event, ...) end
  end
end

-- What asks the player something is not left before he has seen it.
function Views.back()
  local view = frontWith("back")
  if view and (not view.menu or Ui.IsReadyForInput(view.root)) then view:back() end
end

function Views.update()
  local front = frontWith("menu")
  if front then front.menu:readKeys() end
  Views.eachShown(update)
end

return Views
