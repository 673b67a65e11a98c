package com.korvane.teams;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
