-- Manages the open views: creates them from layouts, keeps their order, and forwards updates, key presses and notifications.
local Text = require "Ui.Text"

local Views = {}

local names, viewTypes = {}, {} -- names from back to front; view types by name
local openViews = {}
local updateErrors = {}

local function createLayout(viewType)
  local load = viewType.isBuiltIn and GameUtil.LoadInternalAsset or GameApi.Load
  local layout = load("UI/View/" .. viewType.layout, Prefab) or error("There is no layout " .. viewType.layout)
  local root = layout:Instantiate(UIRoot.Instance.Trans)
  for _, label in ipairs(root:GetAll(Label, true, true)) do
    local key = label.Text:match("^@(.+)")
    if key then label.Text = Text.get(key) end
  end
  return root
end

-- Moves a view, and the views in front of it, in front of the objects that C# code has added to the canvas. The other views stay behind these objects. For
-- example, the pause menu covers the animation of an awakening skill, but the battle view does not.
local function bringToFront(shownName)
  local isInFront = false
  for _, name in ipairs(names) do
    isInFront = isInFront or name == shownName
    if isInFront and openViews[name] then openViews[name].root:SetParent(UIRoot.Instance.Trans) end
  end
end

-- Returns the frontmost visible view that has the given field or function, or nil.
local function findFrontViewWith(member)
  for i = #names, 1, -1 do
    local view = openViews[names[i]]
    if view and view.isShown and view[member] then return view end
  end
end

local function notifyView(view, event, ...)
  local handler = view.on and view.on[event]
  if handler then handler(view, ...) end
  for i = 1, #view.parts do notifyView(view.parts[i], event, ...) end
end

-- Updates a view and its parts. An error in one view does not affect the others.
local function updateView(view)
  if view.update then
    local isUpdated, message = xpcall(view.update, debug.traceback, view)
    if not isUpdated then table.insert(updateErrors, tostring(message)) end
  end
  for i = 1, #view.parts do updateView(view.parts[i]) end
end

function Views.register(name, viewType)
  names[#names + 1], viewTypes[name] = name, viewType
end

function Views.show(name)
  local viewType = viewTypes[name] or error("There is no view " .. tostring(name), 2)
  if not openViews[name] then openViews[name] = viewType:attach(createLayout(viewType)) end
  Views.setVisible(name, true)
  bringToFront(name)
  return openViews[name]
end

-- Makes the front menu ignore input for a moment after the menu in front of it has disappeared. Otherwise, a double-click could use both menus.
local function delayInputOfFrontMenu()
  local view = findFrontViewWith("menu")
  if view then Ui.DelayInput(view.root) end
end

-- Shows or hides an open view. A hidden view still receives notifications, but is not updated. It is notified when it is hidden, so that it can end what needs
-- updates.
function Views.setVisible(name, isShown)
  local view = openViews[name]
  if not view then return end
  view.isShown, view.root.Active = isShown, isShown
  if not isShown then
    notifyView(view, "Hidden")
    if view.menu then delayInputOfFrontMenu() end
  end
end

function Views.isVisible(name)
  return openViews[name] ~= nil and openViews[name].isShown
end

-- Returns whether a modal view is visible. While it is visible, the player cannot move the hero.
function Views.isModal()
  return findFrontViewWith("isModal") ~= nil
end

-- Returns whether any visible view has a menu, except for the views with the given names.
function Views.isOtherMenuOpen(name, ignoredName)
  for i = 1, #names do
    local other = openViews[names[i]]
    if other and names[i] ~= name and names[i] ~= ignoredName and other.isShown and other.menu then return true end
  end
  return false
end

-- Hides a view, and closes it unless its type sets keepWhenHidden.
function Views.hide(name)
  if openViews[name] and openViews[name].keepWhenHidden then Views.setVisible(name, false) else Views.close(name) end
end

function Views.close(name)
  local view = openViews[name]
  if not view then return end
  openViews[name] = nil
  if view.close then view:close() end
  view.root.Active = false
  view.root.Name = "Closed" -- the object exists until the end of the frame, and must not be found instead of a newly opened view
  GameUtil.DestroyUIObj(view.root, true)
  if view.menu then delayInputOfFrontMenu() end
end

function Views.closeAll(exceptName)
  for _, name in ipairs(names) do
    if name ~= exceptName then Views.close(name) end
  end
end

function Views.setInteractable(name, isUsable)
  if openViews[name] then openViews[name].root:GetOrAdd(UiGroup).Interactable = isUsable end
end

function Views.forEachVisible(action)
  for i = 1, #names do
    local view = openViews[names[i]]
    if view and view.isShown then action(view) end
  end
end

-- Calls the handler on[event] of all open views and their child views.
function Views.notify(event, ...)
  for i = 1, #names do
    local view = openViews[names[i]]
    if view then notifyView(view, event, ...) end
  end
end

-- Handles the back key. A view with a menu ignores this key right after it has opened, so that players do not close it by accident.
function Views.goBack()
  local view = findFrontViewWith("back")
  if view and (not view.menu or Ui.IsReadyForInput(view.root)) then view:back() end
end

function Views.update()
  local frontView = findFrontViewWith("menu")
  if frontView then frontView.menu:handleKeys() end
  Views.forEachVisible(updateView)
  if #updateErrors > 0 then
    local message = table.concat(updateErrors, "\n")
    updateErrors = {}
    error(message, 0) -- the game logs it, even if the debug log is disabled
  end
end

return Views
