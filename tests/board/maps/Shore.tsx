<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.8" tiledversion="1.8.2" name="Shore" tilewidth="64" tileheight="64" tilecount="16" columns="4">
 <image source="Shore.png" width="256" height="256"/>
 <tile id="0"><properties><property name="prefab" value="Cell_Shore"/></properties></tile>
 <tile id="1"><properties><property name="cameraStart" value="x"/></properties></tile>
 <tile id="2"><properties><property name="Fog" value="B2"/></properties></tile>
 <tile id="3"><properties><property name="KeyObject" value="Key_C"/></properties></tile>
 <tile id="4"><properties><property name="IsFiller" value="x"/></properties></tile>
 <tile id="5"><properties><property name="prefab" value="Shell_1"/><property name="event" value="x"/></properties></tile>
 <tile id="6"><properties><property name="prefab" value="Shell_2"/></properties></tile>
 <tile id="7"><properties><property name="Fog" value="A"/><property name="KeyObject" value="Key_A"/></properties></tile>
</tileset>
