#include "net/network_control.h"

std::string NetworkControl::MaintenanceUrl() { return ""; }
void NetworkControl::OpenMaintenanceNoticeURL() {}
